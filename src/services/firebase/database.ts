import {
  connectDatabaseEmulator,
  type Database,
  forceWebSockets,
  get,
  getDatabase,
  onValue,
  type Query,
  ref,
} from 'firebase/database';
import { settings } from '@/settings';
import { withTimeLimit } from '../server/withTimeLimit';
import { firebaseApp, getEmbeddedServer } from './app';
import { setServerOffset } from './serverTime';

/** So long the first connection counts as being on its way. */
const FIRST_CONNECTION_MS = 20_000;

let service: Database | undefined;
let connected = Promise.resolve(false);

export function database(): Database {
  if (service) return service;
  // After one failed connection the browser would poll for ever.
  forceWebSockets();
  service = getDatabase(firebaseApp());
  if (!settings.FIREBASE) {
    const { hostname, port, isSecure } = getEmbeddedServer();
    // This call knows plain connections only; for others the app's databaseURL is enough.
    if (!isSecure) connectDatabaseEmulator(service, hostname, port);
  }
  watchConnection();
  return service;
}

/** Whether the server can be reached. Answers at once, except while the app is making its first connection. */
export function isConnected(): Promise<boolean> {
  database();
  return globalThis.navigator?.onLine === false ? Promise.resolve(false) : connected;
}

/** Tells whether the connection stands: soon, and at every change, whoever is signed in. */
export function listenToConnection(listener: (isUp: boolean) => void): () => void {
  return onValue(ref(database(), '.info/connected'), (snapshot) => listener(snapshot.val() === true));
}

/** What stands at a path now; null when nothing does. */
export async function readValue<Value>(source: string | Query): Promise<Value | null> {
  const place = typeof source === 'string' ? ref(database(), source) : source;
  return (await withTimeLimit(get(place))).val();
}

function watchConnection(): void {
  let hasConnected = false;
  const first = new Promise<boolean>((resolve) => {
    listenToConnection((isUp) => {
      hasConnected ||= isUp;
      if (!hasConnected) return;
      connected = Promise.resolve(isUp);
      resolve(true);
    });
  });
  onValue(ref(database(), '.info/serverTimeOffset'), (snapshot) => setServerOffset(snapshot.val()));
  connected = withTimeLimit(first, FIRST_CONNECTION_MS).catch(() => false);
}
