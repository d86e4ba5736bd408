import { onChildChanged, onValue, type DataSnapshot, type Query } from 'firebase/database';
import { noteArrival } from '../server/withTimeLimit';
import { getListenersManager, type Stop } from './listenersManager';

/** Listens to the value of a reference or query of the Realtime Database under an id. The answer ends this listener only. */
export function addRealtimeListener(
  id: string,
  source: Query,
  onSnapshot: (snapshot: DataSnapshot) => void,
  onError?: (error: Error) => void,
): Stop {
  const deliver = (snapshot: DataSnapshot) => {
    noteArrival();
    onSnapshot(snapshot);
  };
  return getListenersManager().addListener(id, { attach: (fail) => onValue(source, deliver, fail), onError });
}

/** The same for a long list, by key. Only children that are new or changed are read: the others are the last delivery's objects. */
export function addChildrenListener<Child>(
  id: string,
  source: Query,
  onChildren: (children: ReadonlyMap<string, Child>) => void,
  onError?: (error: Error) => void,
): Stop {
  const attach = (fail: (error: Error) => void) => {
    let unchanged = new Map<string, Child>();
    // The database tells of the changed children before it tells of the whole.
    const stopChanges = onChildChanged(source, ({ key }) => void unchanged.delete(key ?? ''));
    const deliver = (snapshot: DataSnapshot) => {
      noteArrival();
      const children = new Map<string, Child>();
      snapshot.forEach((child) => void children.set(child.key, unchanged.get(child.key) ?? child.val()));
      unchanged = new Map(children);
      onChildren(children);
    };
    const stopWhole = onValue(source, deliver, fail);
    return () => {
      stopChanges();
      stopWhole();
    };
  };
  return getListenersManager().addListener(id, { attach, onError });
}
