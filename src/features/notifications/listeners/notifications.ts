import { limit as first, query } from 'firebase/firestore';
import type { Notification } from '@/domain/records/notification';
import { addFirestoreListener } from '@/services/listeners/firestoreListener';
import { type Stop, uniqueListenerId } from '@/services/listeners/listenersManager';
import { noticesOf } from '../references';

/** Follows so many of the newest notices that a member still holds. */
export function listenToNotifications(
  pin: string,
  userId: string,
  limit: number,
  callback: (notices: Notification[]) => void,
  onError?: () => void,
): Stop {
  return addFirestoreListener(
    uniqueListenerId('notifications'),
    query(noticesOf(pin, userId), first(limit)),
    ({ docs }) => callback(docs.map((notice) => notice.data())),
    onError,
  );
}
