import { deleteApp, initializeApp } from 'firebase/app';
import {
  connectAuthEmulator,
  createUserWithEmailAndPassword,
  initializeAuth,
  inMemoryPersistence,
} from 'firebase/auth';
import { connectDatabaseEmulator, getDatabase } from 'firebase/database';
import { connectFirestoreEmulator, initializeFirestore, type FirestoreSettings } from 'firebase/firestore';
import { connectFunctionsEmulator, getFunctions } from 'firebase/functions';
import { connectStorageEmulator, getStorage } from 'firebase/storage';
import type { Client } from './types';

export interface Address {
  host?: string;
  port: number;
  /** In Node the SDK speaks to Firestore over a port of its own. */
  firestorePort?: number;
}

export const PROJECT = 'ovanto';
const PASSWORD = 'correct horse';
let count = 0;

export function openServices(
  { host = '127.0.0.1', port, firestorePort = port }: Address,
  name: string,
  settings: FirestoreSettings = {},
) {
  const app = initializeApp(
    {
      apiKey: 'local',
      projectId: PROJECT,
      appId: '1:1:web:1',
      storageBucket: `${PROJECT}.appspot.com`,
      databaseURL: `http://${host}:${port}?ns=${PROJECT}`,
    },
    name,
  );
  const auth = initializeAuth(app, { persistence: inMemoryPersistence });
  connectAuthEmulator(auth, `http://${host}:${port}`, { disableWarnings: true });
  const database = getDatabase(app);
  connectDatabaseEmulator(database, host, port);
  const firestore = initializeFirestore(app, settings);
  connectFirestoreEmulator(firestore, host, firestorePort);
  const storage = getStorage(app);
  connectStorageEmulator(storage, host, port);
  const functions = getFunctions(app);
  connectFunctionsEmulator(functions, host, port);
  return { app, auth, database, firestore, storage, functions, close: () => deleteApp(app) };
}

/** Every call gives a new person with an SDK of their own, as on a device of their own. */
export const createConnect = (address: Address) => async (): Promise<Client> => {
  const name = `${Date.now().toString(36)}-${++count}`;
  const services = openServices(address, name);
  const email = `${name}@people.test`;
  const { user } = await createUserWithEmailAndPassword(services.auth, email, PASSWORD);
  return { ...services, uid: user.uid, email, password: PASSWORD };
};
