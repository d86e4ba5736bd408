import { onValue, type DataSnapshot, type Query } from 'firebase/database';
import { getListenersManager, type Stop } from './listenersManager';

/** Listens to the value of a reference or query of the Realtime Database under an id. The answer ends this listener only. */
export function addRealtimeListener(
  id: string,
  source: Query,
  onSnapshot: (snapshot: DataSnapshot) => void,
  onError?: (error: Error) => void,
): Stop {
  return getListenersManager().addListener(id, { attach: (fail) => onValue(source, onSnapshot, fail), onError });
}
