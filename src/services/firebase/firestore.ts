import AsyncStorage from '@react-native-async-storage/async-storage';
import { FirebaseError } from 'firebase/app';
import {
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
import { getFirestorePort } from '../server/serverUrl';
import { firebaseApp, getEmbeddedServer } from './app';
import { authentication } from './auth';

let service: Firestore | undefined;
/** Whose cache it has. */
let reader: string | null = null;
const closing = new Set<(error: FirebaseError) => void>();

/** In a browser, to be asked for at each use: whoever signs in has one of their own. */
export function firestore(): Firestore {
  const user = mayStore() ? authentication().currentUser?.uid : undefined;
  // A service that was opened for nobody becomes theirs.
  if (service && user && !reader) keepReader(user);
  if (service && user && user !== reader) {
    void terminate(service);
    service = undefined;
    for (const reject of closing) reject(new FirebaseError('unavailable', 'Somebody else has signed in.'));
    closing.clear();
  }
  return (service ??= open(user));
}

/** The SDK leaves without an outcome what runs when the service is closed. This fails then. */
export const whileOpen = <Result>(work: (opened: Firestore) => Promise<Result>): Promise<Result> =>
  new Promise((resolve, reject) => {
    const opened = firestore();
    closing.add(reject);
    void work(opened)
      .then(resolve, reject)
      .finally(() => closing.delete(reject));
  });

const READER = 'FIRESTORE_READER';

function keepReader(user: string): void {
  reader = user;
  // There may be no room.
  void AsyncStorage.setItem(READER, user).catch(() => {});
}

/**
 * In a browser all tabs share one connection through the cache: without it the third tab would wait for ever. It has no rules:
 * without a connection, it would show to others what somebody has read. So each person has a cache, under a name that the SDK
 * takes from the app's.
 */
function open(user: string | undefined): Firestore {
  const initialize = (localCache: FirestoreLocalCache) =>
    initializeFirestore(firebaseApp(), { ...getFirestoreAddress(), localCache });
  if (!mayStore()) return initialize(memoryLocalCache());
  // At the start, the sign-in is not restored yet.
  if (user) keepReader(user);
  else reader = localStorage.getItem(READER);
  const opened = initialize(persistentLocalCache({ tabManager: persistentMultipleTabManager() }));
  return Object.assign(opened, reader && { _persistenceKey: reader });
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
