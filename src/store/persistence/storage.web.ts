import { generateUid } from '@/domain/utils/ids';
import type { StateStorage } from './stateStorage';

const HEAD = 'head';

interface Head {
  version?: number;
  /** The tab that wrote last. */
  writer: string;
}

/** A database of the browser with one entry for each slice. Its transactions are all or nothing. */
export function openStorage(key: string): StateStorage {
  const writer = generateUid();
  const opened = openDatabase(key);

  return {
    async read() {
      const table = (await opened).transaction(key).objectStore(key);
      const [names, values] = await Promise.all([answer(table.getAllKeys()), answer(table.getAll())]);
      const entries = new Map(names.map((name, index) => [String(name), values[index]]));
      const head: Head | undefined = entries.get(HEAD);
      entries.delete(HEAD);
      return head ? { version: head.version, slices: Object.fromEntries(entries) } : null;
    },

    async write({ version, slices }, isWhole) {
      const transaction = (await opened).transaction(key, 'readwrite');
      const table = transaction.objectStore(key);
      const head: Head = { version, writer };
      // Everything is asked for at once, since the page may be about to close.
      const lastHead = table.get(HEAD);
      // Nothing is cleared, also for the whole state, which has the same slices each time: of a page that is closing, Safari
      // would clear the store and put nothing in.
      for (const [name, text] of Object.entries(slices)) table.put(text, name);
      table.put(head, HEAD);
      // Else the browser would give it up with the page.
      transaction.commit();

      return new Promise<boolean>((resolve, reject) => {
        // Slices of two tabs must not stay mixed: the tabs may show different companies.
        transaction.oncomplete = () => resolve(isWhole || lastHead.result?.writer === writer);
        transaction.onabort = () => reject(transaction.error);
      });
    },
  };
}

/** Fails later, not at once, where the browser has no database to give. */
async function openDatabase(key: string): Promise<IDBDatabase> {
  const request = indexedDB.open('state', 1);
  request.onupgradeneeded = () => request.result.createObjectStore(key);
  return answer(request);
}

function answer<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}
