import { initializeApp } from 'firebase-admin/app';
import { getAuth } from 'firebase-admin/auth';
import { getDatabase } from 'firebase-admin/database';
import { type CollectionReference, getFirestore } from 'firebase-admin/firestore';

/** Project and addresses come from the environment, in the cloud as on one machine. */
const app = initializeApp();

export const accounts = getAuth(app);
export const database = getDatabase(app);
export const firestore = getFirestore(app);

/** The documents of a collection as the records that only our own code writes there. */
export function collection<T extends object>(path: string): CollectionReference<T> {
  return firestore.collection(path).withConverter<T>({
    toFirestore: (record) => ({ ...record }),
    fromFirestore: (snapshot) => snapshot.data() as T,
  });
}
