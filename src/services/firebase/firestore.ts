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

/** Whose records the browser's cache holds. */
const READER = 'FIRESTORE_READER';
/** When somebody has signed out last, and for which of these times the cache was emptied. */
const SIGNED_OUT = 'FIRESTORE_SIGNED_OUT';
const EMPTIED = 'FIRESTORE_EMPTIED';

/**
 * In a browser all tabs share one connection through the cache: without it the third tab would wait for ever. The cache is for one
 * person, as it has no rules: without a connection, it would show the next one what the last one has read.
 */
function open(): Firestore {
  if (!mayStore()) return initialize(memoryLocalCache());
  const user = authentication().currentUser?.uid;
  const reader = localStorage.getItem(READER);
  // The last one's sign-in has ended while no page was open.
  if (user && reader && user !== reader) noteSignOut();
  const signedOut = localStorage.getItem(SIGNED_OUT);
  const isEmptied = signedOut === localStorage.getItem(EMPTIED);
  if (!isEmptied) empty(initialize(memoryLocalCache())).catch(notify);
  const opened = initialize(
    isEmptied ? persistentLocalCache({ tabManager: persistentMultipleTabManager() }) : memoryLocalCache(),
  );
  const stop = onAuthStateChanged(authentication(), (current) => {
    if (current && isEmptied) localStorage.setItem(READER, current.uid);
    if (current || !localStorage.getItem(READER)) return;
    stop();
    void leave(opened, signedOut);
  });
  addEventListener('storage', ({ key }) => key === SIGNED_OUT && startAnew());
  return opened;
}

const initialize = (localCache: FirestoreLocalCache) =>
  initializeFirestore(firebaseApp(), { ...getFirestoreAddress(), localCache });

/** The other pages hear of it. */
const noteSignOut = () => localStorage.setItem(SIGNED_OUT, String(Date.now()));

/** A page that the system has stopped must not hold up the others. */
const PATIENCE_MS = 2000;

/** To empty the cache ends the service in all pages, so that they start anew. */
async function leave(opened: Firestore, signedOut: string | null): Promise<void> {
  if (localStorage.getItem(SIGNED_OUT) === signedOut) {
    noteSignOut();
    await Promise.race([empty(opened), pause(PATIENCE_MS)]).catch(notify);
  }
  startAnew();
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
  localStorage.removeItem(READER);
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
