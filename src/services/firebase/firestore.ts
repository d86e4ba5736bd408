import {
  initializeFirestore,
  memoryLocalCache,
  persistentLocalCache,
  persistentMultipleTabManager,
  type Firestore,
} from 'firebase/firestore';
import { settings } from '@/settings';
import { getFirestorePort } from '../serverUrl';
import { firebaseApp, getEmbeddedServer } from './app';

let service: Firestore | undefined;

export const firestore = (): Firestore =>
  (service ??= initializeFirestore(firebaseApp(), { ...getAddress(), localCache: createCache() }));

function getAddress() {
  if (settings.FIREBASE) return {};
  const { hostname, host, isSecure } = getEmbeddedServer();
  const port = getFirestorePort();
  return { host: port ? `${hostname}:${port}` : host, ssl: isSecure };
}

/** In a browser all tabs share one connection through the cache: without it the third tab would wait for ever. */
const createCache = () =>
  typeof indexedDB === 'undefined'
    ? memoryLocalCache()
    : persistentLocalCache({ tabManager: persistentMultipleTabManager() });
