import { initializeApp } from 'firebase-admin/app';
import { getAuth } from 'firebase-admin/auth';
import { getDatabase } from 'firebase-admin/database';
import { type CollectionReference, type DocumentReference, getFirestore } from 'firebase-admin/firestore';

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

const ALREADY_EXISTS = 6;

/** For what must happen once: false when the document is there already. */
export async function createOnce<T>(document: DocumentReference<T>, record: T): Promise<boolean> {
  try {
    await document.create(record);
    return true;
  } catch (error) {
    if (isFailure(error, ALREADY_EXISTS)) return false;
    throw error;
  }
}

export const isFailure = (error: unknown, code: string | number) =>
  error instanceof Error && 'code' in error && error.code === code;
