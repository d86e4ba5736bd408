import { onChildChanged, onChildRemoved, onValue, type DataSnapshot, type Query } from 'firebase/database';
import { noteArrival } from '../server/withTimeLimit';
import { getListenersManager, type Stop } from './listenersManager';

type Take = (snapshot: DataSnapshot) => void;
type HandleError = (error: Error) => void;

/** Listens to the value of a reference or query of the Realtime Database under an id. The answer ends this listener only. */
export function addRealtimeListener(
  id: string,
  source: Query,
  onSnapshot: (snapshot: DataSnapshot) => void,
  onError?: (error: Error) => void,
  isFleeting = false,
): Stop {
  const attach = (take: Take, fail: HandleError) => onValue(source, noting(take), fail);
  return getListenersManager().addListener(id, { attach, onNext: onSnapshot, onError, isFleeting });
}

/** A server that answers is not silent, whatever else it is asked for. */
const noting = (take: Take) => (snapshot: DataSnapshot) => {
  noteArrival();
  take(snapshot);
};

/** The same for a long list, by key. Only children that are new or changed are read: the others are the last delivery's objects. */
export function addChildrenListener<Child>(
  id: string,
  source: Query,
  onChildren: (children: ReadonlyMap<string, Child>) => void,
  onError?: (error: Error) => void,
): Stop {
  let unchanged = new Map<string, Child>();
  const attach = (take: Take, fail: HandleError) => {
    unchanged.clear();
    const forget = ({ key }: DataSnapshot) => void unchanged.delete(key ?? '');
    // The database tells of single children before it tells of the whole. One that is gone may be back by the next delivery.
    const stops = [onChildChanged(source, forget), onChildRemoved(source, forget), onValue(source, noting(take), fail)];
    return () => stops.forEach((stop) => stop());
  };
  const onNext = (snapshot: DataSnapshot) => {
    const children = new Map<string, Child>();
    snapshot.forEach((child) => void children.set(child.key, unchanged.get(child.key) ?? child.val()));
    unchanged = new Map(children);
    onChildren(children);
  };
  return getListenersManager().addListener(id, { attach, onNext, onError });
}
