import { connectDatabaseEmulator, forceWebSockets, getDatabase, type Database } from 'firebase/database';
import { settings } from '@/settings';
import { firebaseApp, getEmbeddedServer } from './app';

let service: Database | undefined;

export function database(): Database {
  if (service) return service;
  // After one failed connection the browser would poll for ever.
  forceWebSockets();
  service = getDatabase(firebaseApp());
  if (settings.FIREBASE) return service;
  const { hostname, port, isSecure } = getEmbeddedServer();
  // This call knows plain connections only; for others the app's databaseURL is enough.
  if (!isSecure) connectDatabaseEmulator(service, hostname, port);
  return service;
}
