import { connectStorageEmulator, getStorage, type FirebaseStorage } from 'firebase/storage';
import { settings } from '@/settings';
import { firebaseApp, getEmbeddedServer } from './app';

/** People wait for it. What is under way takes as long as it needs. */
const RETRY_TIME = 15_000;

let service: FirebaseStorage | undefined;

export function storage(): FirebaseStorage {
  if (service) return service;
  service = getStorage(firebaseApp());
  service.maxUploadRetryTime = RETRY_TIME;
  service.maxOperationRetryTime = RETRY_TIME;
  if (settings.FIREBASE) return service;
  const { hostname, port, host, isSecure } = getEmbeddedServer();
  // The SDK's own call knows plain connections only; without it the protocol stays https.
  if (isSecure) Object.assign(service, { host });
  else connectStorageEmulator(service, hostname, port);
  return service;
}
