import { limit as first, onSnapshot, query } from 'firebase/firestore';
import type { Notification } from '@/domain/records/notification';
import type { Stop } from '@/services/listeners/listenersManager';
import { notify } from '@/services/reporting/notify';
import { noticesOf } from '../references';

/** Follows so many of the newest notices that a member still holds. */
export function listenToNotifications(
  pin: string,
  userId: string,
  limit: number,
  callback: (notices: Notification[]) => void,
  onError?: () => void,
): Stop {
  return onSnapshot(
    query(noticesOf(pin, userId), first(limit)),
    ({ docs }) => callback(docs.map((notice) => notice.data())),
    (error) => {
      notify(error);
      onError?.();
    },
  );
}
