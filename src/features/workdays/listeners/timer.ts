/*
 * Subscribes to the stored timer of one employee through the shared listeners, under an id made
 * from company and user. Each snapshot passes through withLists before the callback gets it; the
 * caller ends it with the returned Stop.
 */
import type { WorkDayTimer } from '@/domain/records/workDay';
import { withLists } from '@/domain/utils/storedLists';
import { getTimerListenerId, type Stop } from '@/services/listeners/listenersManager';
import { getSharedListeners } from '@/services/listeners/sharedListeners';

/** Follows what an employee runs, together with everyone else who does. */
export function listenToUserWorkDayTimer(
  pin: string,
  userId: string,
  callback: (timer: WorkDayTimer | null) => void,
): Stop {
  return getSharedListeners().addDatabaseSubscription<WorkDayTimer | null>(
    getTimerListenerId(pin, userId),
    `WorkDayTimers/${pin}/${userId}`,
    (snapshot) => withLists(snapshot.val()),
    callback,
  );
}
