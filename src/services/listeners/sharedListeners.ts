import { onValue, ref, type DataSnapshot } from 'firebase/database';
import { database } from '../firebase/database';
import { getListenersManager, type Stop } from './listenersManager';

interface Shared {
  subscribers: Map<(value: never) => void, (snapshot: DataSnapshot) => void>;
  last?: DataSnapshot;
  stop?: Stop;
}

const listeners = new Map<string, Shared>();

const sharedListeners = {
  /**
   * Listens to a path of the Realtime Database together with everyone who uses the same id. Who comes later gets the last
   * value at once, unless it is empty. The answer ends this subscription.
   */
  addDatabaseSubscription<Value>(
    id: string,
    path: string,
    transform: (snapshot: DataSnapshot) => Value,
    callback: (value: Value) => void,
  ): Stop {
    const shared: Shared = listeners.get(id) ?? { subscribers: new Map() };
    shared.subscribers.set(callback, (snapshot) => callback(transform(snapshot)));
    if (shared.subscribers.size === 1) listen(id, path, shared);
    else if (shared.last) {
      const value = transform(shared.last);
      if (value) callback(value);
    }
    return () => {
      shared.subscribers.delete(callback);
      if (!shared.subscribers.size) shared.stop?.();
    };
  },
};

export const getSharedListeners = () => sharedListeners;

function listen(id: string, path: string, shared: Shared): void {
  const deliver = (snapshot: DataSnapshot) => {
    shared.last = snapshot;
    for (const notify of shared.subscribers.values()) notify(snapshot);
  };
  shared.stop = getListenersManager().addListener(id, {
    attach: (take: typeof deliver, onError) => onValue(ref(database(), path), take, onError),
    onNext: deliver,
    // However it ended, the next subscriber begins anew.
    onRemoved: () => listeners.delete(id),
  });
  listeners.set(id, shared);
}
