import { connectStorageEmulator, getStorage, type FirebaseStorage } from 'firebase/storage';
import { settings } from '@/settings';
import { firebaseApp, getEmbeddedServer } from './app';

let service: FirebaseStorage | undefined;

export function storage(): FirebaseStorage {
  if (service) return service;
  service = getStorage(firebaseApp());
  if (settings.FIREBASE) return service;
  const { hostname, port, host, isSecure } = getEmbeddedServer();
  // The SDK's own call knows plain connections only; without it the protocol stays https.
  if (isSecure) Object.assign(service, { host });
  else connectStorageEmulator(service, hostname, port);
  return service;
}
