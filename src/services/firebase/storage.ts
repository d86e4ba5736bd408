import { connectStorageEmulator, getStorage, type FirebaseStorage } from 'firebase/storage';
import { settings } from '@/settings';
import { firebaseApp, getEmbeddedServer } from './app';

/** People wait for it. */
const RETRY_TIME = 15_000;

let service: FirebaseStorage | undefined;
let steady: FirebaseStorage | undefined;

export function storage(): FirebaseStorage {
  if (service) return service;
  service = connect(getStorage(firebaseApp()));
  service.maxUploadRetryTime = RETRY_TIME;
  service.maxOperationRetryTime = RETRY_TIME;
  return service;
}

/**
 * The same files, for uploads that go on after a break. The SDK counts its time, by itself ten minutes, from the start of each
 * piece, and one piece alone may take minutes.
 */
export function steadyStorage(): FirebaseStorage {
  if (steady) return steady;
  const app = firebaseApp();
  steady = connect(getStorage(app, `gs://${app.options.storageBucket}`));
  steady.maxOperationRetryTime = RETRY_TIME;
  return steady;
}

function connect(storage: FirebaseStorage): FirebaseStorage {
  if (settings.FIREBASE) return storage;
  const { hostname, port, host, isSecure } = getEmbeddedServer();
  // The SDK's own call knows plain connections only; without it the protocol stays https.
  if (isSecure) Object.assign(storage, { host });
  else connectStorageEmulator(storage, hostname, port);
  return storage;
}
