import { limit as first, onSnapshot, orderBy, type Query, query, where } from 'firebase/firestore';
import type { Notification } from '@/domain/records/notification';
import type { Stop } from '@/services/listeners/listenersManager';
import { notify } from '@/services/notify';
import { notifications } from '../references';

/** Follows so many of the newest notices that a member still holds. */
export function listenToNotifications(
  pin: string,
  userId: string,
  limit: number,
  callback: (notices: Notification[]) => void,
): Stop {
  return onSnapshot(
    query(noticesOf(pin, userId), first(limit)),
    ({ docs }) => callback(docs.map((notice) => notice.data())),
    notify,
  );
}

/** Always in the one order that the database has an index for. */
export const noticesOf = (pin: string, userId: string): Query<Notification, Notification> =>
  query(
    notifications(),
    where('company', '==', pin),
    where('userIds', 'array-contains', userId),
    orderBy('timestamp', 'desc'),
  );
