import {
  onSnapshot,
  type DocumentData,
  type DocumentReference,
  type DocumentSnapshot,
  type Query,
  type QuerySnapshot,
  type SnapshotListenOptions,
} from 'firebase/firestore';
import { isPermissionDenied } from '@/domain/utils/errors';
import { getListenersManager, type Stop } from './listenersManager';

type HandleError = (error: Error) => void;

/** Listens to a Firestore query under an id. The answer ends this listener only. */
export function addFirestoreListener<Model, Stored extends DocumentData>(
  id: string,
  query: Query<Model, Stored>,
  onNext: (snapshot: QuerySnapshot<Model, Stored>) => void,
  onError?: HandleError,
  options: SnapshotListenOptions = {},
): Stop {
  return getListenersManager().addListener(id, { attach: (fail) => onSnapshot(query, options, onNext, fail), onError });
}

/** The same for records that the store keeps over a restart. `onRemoved` also hears of a listener that takes its place. */
export function addKeptListener<Model, Stored extends DocumentData>(
  id: string,
  query: Query<Model, Stored>,
  onNext: (snapshot: QuerySnapshot<Model, Stored>) => void,
  onError?: HandleError,
  onRemoved?: Stop,
): Stop {
  const attach = (fail: HandleError) => onKeptSnapshot(query, onNext, fail);
  return getListenersManager().addListener(id, { attach, onError, onRemoved });
}

/**
 * Only what the server has confirmed may replace what the store has kept: without a connection the SDK hands over what it
 * has read in this run, which may be nothing.
 */
function onKeptSnapshot<Model, Stored extends DocumentData>(
  query: Query<Model, Stored>,
  onNext: (snapshot: QuerySnapshot<Model, Stored>) => void,
  onError: HandleError,
): Stop {
  let isFirst = true;
  return onSnapshot(
    query,
    { includeMetadataChanges: true },
    (snapshot) => {
      if (isFirst ? snapshot.metadata.fromCache : snapshot.docChanges().length === 0) return;
      isFirst = false;
      onNext(snapshot);
    },
    onError,
  );
}

/** Listens to one document under an id. */
export function addDocumentListener<Model, Stored extends DocumentData>(
  id: string,
  document: DocumentReference<Model, Stored>,
  onNext: (snapshot: DocumentSnapshot<Model, Stored>) => void,
  onError?: HandleError,
  options: SnapshotListenOptions = {},
): Stop {
  return getListenersManager().addListener(id, {
    attach: (fail) => onSnapshot(document, options, onNext, fail),
    onError,
  });
}

/** The same for one that may be closed to the user, which is no error. */
export function addGuardedDocumentListener<Model, Stored extends DocumentData>(
  id: string,
  document: DocumentReference<Model, Stored>,
  onNext: (snapshot: DocumentSnapshot<Model, Stored>) => void,
  onRefused: () => void,
): Stop {
  const attach = (fail: HandleError) =>
    onSnapshot(document, onNext, (error) => (isPermissionDenied(error) ? onRefused() : fail(error)));
  return getListenersManager().addListener(id, { attach });
}
