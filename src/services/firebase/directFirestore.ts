import {
  collection,
  type CollectionReference,
  type DocumentData,
  type Firestore,
  initializeFirestore,
} from 'firebase/firestore/lite';
import { firebaseApp } from './app';
import { getFirestoreAddress } from './firestore';

let service: Firestore | undefined;

/** For the queries of `firebase/firestore/lite`: plain requests that go past the device's cache, and fail offline. */
export function directCollectionOf<Model extends DocumentData>(path: string) {
  service ??= initializeFirestore(firebaseApp(), getFirestoreAddress());
  return collection(service, path) as CollectionReference<Model, Model>;
}
