import { readFile } from './fileStorageRead';

// The bytes of files that wait for their upload. The address of a picked file dies with its page.

export type Keeper = 'chat' | 'clock';

const TABLE = 'files';

/** Answers with the address to use from now on. */
export async function keepFile(keeper: Keeper, name: string, uri: string): Promise<string> {
  const file = await readFile(uri);
  // A picked file is only a pointer to the disk, from which it may go.
  const bytes = new Blob([await file.arrayBuffer()], { type: file.type });
  await ask(keeper, (table) => table.put(bytes, name));
  return uri;
}

export async function reopenKeptFile(keeper: Keeper, name: string): Promise<string | undefined> {
  const bytes = await ask<Blob | undefined>(keeper, (table) => table.get(name));
  return bytes && URL.createObjectURL(bytes);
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
      const asked = request(transaction.objectStore(TABLE));
      transaction.oncomplete = () => resolve(asked.result);
      transaction.onabort = () => reject(transaction.error);
      opening.result.close();
    };
  });
}
