import {
  collection,
  type CollectionReference,
  doc,
  type DocumentData,
  type DocumentReference,
  type Firestore,
  initializeFirestore,
  memoryLocalCache,
  persistentLocalCache,
  persistentMultipleTabManager,
} from 'firebase/firestore';
import { settings } from '@/settings';
import { getFirestorePort } from '../server/serverUrl';
import { firebaseApp, getEmbeddedServer } from './app';

let service: Firestore | undefined;

export const firestore = (): Firestore =>
  (service ??= initializeFirestore(firebaseApp(), { ...getFirestoreAddress(), localCache: createCache() }));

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

/** In a browser all tabs share one connection through the cache: without it the third tab would wait for ever. */
const createCache = () =>
  mayStore() ? persistentLocalCache({ tabManager: persistentMultipleTabManager() }) : memoryLocalCache();

/** Phones have neither, and a browser that blocks cookies fails at the first touch. */
function mayStore(): boolean {
  try {
    return Boolean(globalThis.indexedDB && globalThis.localStorage);
  } catch {
    return false;
  }
}
