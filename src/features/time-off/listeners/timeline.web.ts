import { getDocs, query, where } from 'firebase/firestore/lite';
import type { DateRange } from '@/domain/records/dateRange';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import { directCollectionOf } from '@/services/firebase/directFirestore';
import type { Stop } from '@/services/listeners/listenersManager';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { followRange } from '@/store/followRange';
import { getCompany } from '@/store/selectors/getters';
import { queriedDays, requestsOf } from '../references';
import { daysLoaded, listenToTimeOffRequestsDateRange } from './requests';

/** In ms: on a line that stays silent, what the device remembers is better than nothing. */
const PATIENCE = 2000;
/** The rows render first. */
const HEAD_START = 700;

/**
 * Follows a range of one member or, for admins, of all. A browser's listeners deliver nothing before they have filed it
 * in the cache, which takes seconds for a month of a large company, so that is read directly first.
 */
export function listenToTimeline(range: DateRange, userId?: string | null): AppThunk<Stop> {
  if (userId) return listenToTimeOffRequestsDateRange(range, userId);
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    let stopListening: Stop | undefined;
    let timer: ReturnType<typeof setTimeout> | undefined;
    let isWaiting = true;
    const listenAfter = (delay: number, isLoaded = false) => {
      clearTimeout(timer);
      timer = setTimeout(() => {
        isWaiting = false;
        // From here on the listeners tell how the range stands.
        leave();
        stopListening = dispatch(listenToTimeOffRequestsDateRange(range, userId, isLoaded));
      }, delay);
    };

    const { arrive, leave } = dispatch(followRange({ ...range, records: 'leave' }));
    listenAfter(PATIENCE);
    readDirectly(pin, range).then(
      (loaded) => {
        if (!isWaiting) return;
        dispatch(forCompany(pin, loaded));
        arrive();
        listenAfter(HEAD_START, true);
      },
      // The listeners report what is more than a missing connection.
      () => isWaiting && listenAfter(0),
    );
    return () => {
      isWaiting = false;
      clearTimeout(timer);
      leave();
      stopListening?.();
    };
  };
}

async function readDirectly(pin: string, range: DateRange) {
  const requests = directCollectionOf<TimeOffRequest>(requestsOf(pin).path);
  const parts = queriedDays(range);
  const answers = await Promise.all(
    parts.map((days) => getDocs(query(requests, where('days', 'array-contains-any', days)))),
  );
  const found = new Map(answers.flatMap(({ docs }) => docs).map((one) => [one.id, one]));
  // In the order of the listeners, or the rows would change places when these take over.
  const sorted = [...found.values()].sort((a, b) => (a.id < b.id ? -1 : 1));
  return daysLoaded([{ days: parts.flat(), requests: sorted.map((one) => [one.id, one.data()]) }]);
}
