import { generateUid } from '@/domain/utils/ids';
import { readFile } from '@/services/files/fileStorageRead';

// The address of a picked picture ends with the page, so its bytes wait in a database of the browser.

const TABLE = 'photos';
/** Those that this page has made for the photos that wait. */
const addresses = new Map<string, string>();

/** Resolves to the name under which the picture waits. */
export async function saveLocalClockPhoto(uri: string): Promise<string> {
  const name = `clock-photo-${generateUid()}.jpg`;
  const picture = await readFile(uri);
  await ask('readwrite', (table) => table.put(picture, name));
  addresses.set(name, uri);
  return name;
}

/** The address under which a waiting photo can be read; nothing when it is gone. */
export async function locateLocalPhoto(name: string): Promise<string | undefined> {
  if (name.includes(':')) return name;
  if (!addresses.has(name)) {
    const picture = await ask<Blob | undefined>('readonly', (table) => table.get(name));
    if (picture) addresses.set(name, URL.createObjectURL(picture));
  }
  return addresses.get(name);
}

/** Removes a clock photo that is stored on the server now. */
export async function deleteLocalPhoto(name: string): Promise<void> {
  if (name.includes(':')) return;
  addresses.delete(name);
  await ask('readwrite', (table) => table.delete(name));
}

function ask<Result>(mode: IDBTransactionMode, make: (table: IDBObjectStore) => IDBRequest<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    const opening = indexedDB.open('clock-photos', 1);
    opening.onupgradeneeded = () => opening.result.createObjectStore(TABLE);
    opening.onerror = () => reject(opening.error);
    opening.onsuccess = () => {
      const transaction = opening.result.transaction(TABLE, mode);
      const request = make(transaction.objectStore(TABLE));
      transaction.oncomplete = () => resolve(request.result);
      transaction.onabort = () => reject(transaction.error);
      opening.result.close();
    };
  });
}
