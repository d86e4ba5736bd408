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
import { pause } from '@/domain/utils/pause';
import { settings } from '@/settings';
import { restartApp } from '../device/restart';
import { notify } from '../reporting/notify';
import { getFirestorePort } from '../server/serverUrl';
import { firebaseApp, getEmbeddedServer } from './app';
import { authentication } from './auth';

let service: Firestore | undefined;

export const firestore = (): Firestore => (service ??= open());

/** When somebody has signed out last in this browser, and for which of these times its cache was emptied. */
const SIGNED_OUT = 'FIRESTORE_SIGNED_OUT';
const EMPTIED = 'FIRESTORE_EMPTIED';

/** In a browser all tabs share one connection through the cache: without it the third tab would wait for ever. */
function open(): Firestore {
  if (!mayStore()) return initialize(memoryLocalCache());
  const signedOut = localStorage.getItem(SIGNED_OUT);
  const isEmptied = signedOut === localStorage.getItem(EMPTIED);
  // The page in which they signed out was closed too soon.
  if (!isEmptied) empty(initialize(memoryLocalCache())).catch(notify);
  const opened = initialize(
    isEmptied ? persistentLocalCache({ tabManager: persistentMultipleTabManager() }) : memoryLocalCache(),
  );
  leaveAfterSignOut(opened, signedOut);
  return opened;
}

const initialize = (localCache: FirestoreLocalCache) =>
  initializeFirestore(firebaseApp(), { ...getFirestoreAddress(), localCache });

/** A page that the system has stopped must not hold up the others. */
const PATIENCE_MS = 2000;

/**
 * Without a connection, the cache would show the next person what the last one has read. To empty it ends the service in all
 * pages, so that they start anew.
 */
function leaveAfterSignOut(opened: Firestore, signedOut: string | null): void {
  let hadUser = false;
  const stop = onAuthStateChanged(authentication(), async (user) => {
    if (user) hadUser = true;
    if (user || !hadUser) return;
    stop();
    if (localStorage.getItem(SIGNED_OUT) === signedOut) {
      localStorage.setItem(SIGNED_OUT, String(Date.now()));
      await Promise.race([empty(opened), pause(PATIENCE_MS)]).catch(notify);
    }
    startAnew();
  });
  addEventListener('storage', ({ key }) => key === SIGNED_OUT && startAnew());
}

/** Without a connection, the browser might find no page to load. */
function startAnew(): void {
  if (navigator.onLine) void restartApp();
  else addEventListener('online', () => void restartApp(), { once: true });
}

async function empty(left: Firestore): Promise<void> {
  const signedOut = localStorage.getItem(SIGNED_OUT) ?? '';
  if (service === left) service = undefined;
  await terminate(left);
  await clearIndexedDbPersistence(left);
  localStorage.setItem(EMPTIED, signedOut);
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
