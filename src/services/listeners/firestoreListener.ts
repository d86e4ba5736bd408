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
  const attach = (take: typeof onNext, fail: HandleError) => onSnapshot(query, options, take, fail);
  return getListenersManager().addListener(id, { attach, onNext, onError });
}

/** The same for a long list. `changed` holds the ids of the documents that are new or changed since the last delivery. */
export function addChangesListener<Model, Stored extends DocumentData>(
  id: string,
  query: Query<Model, Stored>,
  onChanges: (snapshot: QuerySnapshot<Model, Stored>, changed: ReadonlySet<string>) => void,
  onError?: HandleError,
  options: SnapshotListenOptions = {},
): Stop {
  type Snapshot = QuerySnapshot<Model, Stored>;
  let changed = new Set<string>();
  const attach = (take: (snapshot: Snapshot) => void, fail: HandleError) => {
    const note = (snapshot: Snapshot) => {
      for (const { doc } of snapshot.docChanges()) changed.add(doc.id);
      take(snapshot);
    };
    return onSnapshot(query, options, note, fail);
  };
  const onNext = (snapshot: Snapshot) => {
    const since = changed;
    changed = new Set();
    onChanges(snapshot, since);
  };
  return getListenersManager().addListener(id, { attach, onNext, onError });
}

/** The same for records that the store keeps over a restart. `onRemoved` also hears of a listener that takes its place. */
export function addKeptListener<Model, Stored extends DocumentData>(
  id: string,
  query: Query<Model, Stored>,
  onNext: (snapshot: QuerySnapshot<Model, Stored>) => void,
  onError?: HandleError,
  onRemoved?: Stop,
): Stop {
  const attach = (take: typeof onNext, fail: HandleError) => onKeptSnapshot(query, take, fail);
  return getListenersManager().addListener(id, { attach, onNext, onError, onRemoved });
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
  const attach = (take: typeof onNext, fail: HandleError) => onSnapshot(document, options, take, fail);
  return getListenersManager().addListener(id, { attach, onNext, onError });
}

/** The same for one that may be closed to the user, which is no error. */
export function addGuardedDocumentListener<Model, Stored extends DocumentData>(
  id: string,
  document: DocumentReference<Model, Stored>,
  onNext: (snapshot: DocumentSnapshot<Model, Stored>) => void,
  onRefused: () => void,
): Stop {
  type Answer = DocumentSnapshot<Model, Stored> | 'refused';
  const attach = (take: (answer: Answer) => void, fail: HandleError) =>
    onSnapshot(document, take, (error) => (isPermissionDenied(error) ? take('refused') : fail(error)));
  return getListenersManager().addListener(id, {
    attach,
    onNext: (answer: Answer) => (answer === 'refused' ? onRefused() : onNext(answer)),
  });
}
