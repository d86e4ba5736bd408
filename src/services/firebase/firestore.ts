import { onAuthStateChanged } from 'firebase/auth';
import {
  clearIndexedDbPersistence,
  collection,
  type CollectionReference,
  doc,
  type DocumentData,
  type DocumentReference,
  type Firestore,
  type FirestoreLocalCache,
  initializeFirestore,
  memoryLocalCache,
  persistentLocalCache,
  persistentMultipleTabManager,
  terminate,
} from 'firebase/firestore';
import { settings } from '@/settings';
import { notify } from '../reporting/notify';
import { getFirestorePort } from '../server/serverUrl';
import { firebaseApp, getEmbeddedServer } from './app';
import { authentication } from './auth';

let service: Firestore | undefined;

export const firestore = (): Firestore => (service ??= open());

/** Set as long as the browser may still hold what somebody has read who has signed out since. */
const LEFT_BEHIND = 'FIRESTORE_LEFT_BEHIND';

/** In a browser all tabs share one connection through the cache: without it the third tab would wait for ever. */
function open(): Firestore {
  if (!mayStore()) return initialize(memoryLocalCache());
  const isLeftBehind = Boolean(localStorage.getItem(LEFT_BEHIND));
  // The page in which they signed out was closed too soon.
  if (isLeftBehind) clear(initialize(memoryLocalCache())).catch(notify);
  const opened = initialize(
    isLeftBehind ? memoryLocalCache() : persistentLocalCache({ tabManager: persistentMultipleTabManager() }),
  );
  closeAfterSignOut(opened);
  return opened;
}

const initialize = (localCache: FirestoreLocalCache) =>
  initializeFirestore(firebaseApp(), { ...getFirestoreAddress(), localCache });

/** To be called after a sign-out. Without a connection, the cache would show the next person what the last one has read. */
export async function clearFirestore(): Promise<void> {
  if (mayStore()) await clear(firestore());
}

async function clear(left: Firestore): Promise<void> {
  localStorage.setItem(LEFT_BEHIND, 'true');
  await close(left);
  // This may have to wait for a page that the system has stopped.
  await clearIndexedDbPersistence(left);
  localStorage.removeItem(LEFT_BEHIND);
}

/** Whoever signs out in one page takes the cache from all others. */
function closeAfterSignOut(opened: Firestore): void {
  let hadUser = false;
  const stop = onAuthStateChanged(authentication(), (user) => {
    if (user) hadUser = true;
    else if (hadUser) {
      stop();
      close(opened).catch(notify);
    }
  });
}

function close(opened: Firestore): Promise<void> {
  if (service === opened) service = undefined;
  return terminate(opened);
}

/** What lies there is taken for a `Model`: the server's rules see to it. */
export const collectionOf = <Model extends DocumentData>(path: string) =>
  collection(firestore(), path) as CollectionReference<Model, Model>;

/** The same for one document. */
export const documentOf = <Model extends DocumentData>(path: string) =>
  doc(firestore(), path) as DocumentReference<Model, Model>;

export function getFirestoreAddress() {
  if (settings.FIREBASE) return {};
  const { hostname, host, isSecure } = getEmbeddedServer();
  const port = getFirestorePort();
  return { host: port ? `${hostname}:${port}` : host, ssl: isSecure };
}

/** Phones have neither, and a browser that blocks cookies fails at the first touch. */
function mayStore(): boolean {
  try {
    return Boolean(globalThis.indexedDB && globalThis.localStorage);
  } catch {
    return false;
  }
}
