import { readFile } from './fileStorageRead';

// The bytes of files that wait for their upload. The address of a picked file dies with its page.

export type Keeper = 'chat' | 'clock';

const TABLE = 'files';

interface KeptFile {
  bytes: ArrayBuffer;
  type: string;
}

/** Answers with the address to use from now on. */
export async function keepFile(keeper: Keeper, name: string, uri: string): Promise<string> {
  const file = await readFile(uri);
  // A picked file is only a pointer to the disk, from which it may go. Safari's private windows store no other blob either.
  const kept: KeptFile = { bytes: await file.arrayBuffer(), type: file.type };
  await ask(keeper, (table) => table.put(kept, name));
  return uri;
}

export async function reopenKeptFile(keeper: Keeper, name: string): Promise<string | undefined> {
  // Earlier releases kept blobs.
  const kept = await ask<KeptFile | Blob | undefined>(keeper, (table) => table.get(name));
  return kept && URL.createObjectURL(kept instanceof Blob ? kept : new Blob([kept.bytes], { type: kept.type }));
}

export async function dropKeptFiles(keeper: Keeper, isOver: (name: string) => boolean): Promise<void> {
  const names = (await ask(keeper, (table) => table.getAllKeys())).map(String).filter(isOver);
  await Promise.all(names.map((name) => ask(keeper, (table) => table.delete(name))));
}

function ask<Answer>(keeper: Keeper, request: (table: IDBObjectStore) => IDBRequest<Answer>): Promise<Answer> {
  return new Promise((resolve, reject) => {
    const opening = indexedDB.open(`kept-${keeper}-files`, 1);
    opening.onupgradeneeded = () => opening.result.createObjectStore(TABLE);
    opening.onerror = () => reject(opening.error);
    opening.onsuccess = () => {
      const transaction = opening.result.transaction(TABLE, 'readwrite');
      transaction.onabort = () => reject(transaction.error);
      try {
        const asked = request(transaction.objectStore(TABLE));
        transaction.oncomplete = () => resolve(asked.result);
      } catch (error) {
        // Firefox takes no value of more than 256 MB.
        reject(error);
      }
      opening.result.close();
    };
  });
}
