import {
  onSnapshot,
  type DocumentData,
  type DocumentReference,
  type DocumentSnapshot,
  type Query,
  type QuerySnapshot,
} from 'firebase/firestore';
import { getListenersManager, type Stop } from './listenersManager';

type HandleError = (error: Error) => void;

/** Listens to a Firestore query under an id. The answer ends this listener only. */
export function addFirestoreListener<Model, Stored extends DocumentData>(
  id: string,
  query: Query<Model, Stored>,
  onNext: (snapshot: QuerySnapshot<Model, Stored>) => void,
  onError?: HandleError,
): Stop {
  return getListenersManager().addListener(id, { attach: (fail) => onSnapshot(query, onNext, fail), onError });
}

/** The same for one document. */
export function addDocumentListener<Model, Stored extends DocumentData>(
  id: string,
  document: DocumentReference<Model, Stored>,
  onNext: (snapshot: DocumentSnapshot<Model, Stored>) => void,
  onError?: HandleError,
): Stop {
  return getListenersManager().addListener(id, { attach: (fail) => onSnapshot(document, onNext, fail), onError });
}
