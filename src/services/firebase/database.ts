import {
  connectDatabaseEmulator,
  type Database,
  forceWebSockets,
  get,
  getDatabase,
  type Query,
  ref,
} from 'firebase/database';
import { settings } from '@/settings';
import { withTimeLimit } from '../server/withTimeLimit';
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

/** What stands at a path now; null when nothing does. */
export async function readValue<Value>(source: string | Query): Promise<Value | null> {
  const place = typeof source === 'string' ? ref(database(), source) : source;
  return (await withTimeLimit(get(place))).val();
}
