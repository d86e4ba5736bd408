import { limit as first, orderBy, query, type QueryConstraint, type QuerySnapshot, where } from 'firebase/firestore';
import type { DateRange } from '@/domain/records/dateRange';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import { addFirestoreListener, addKeptListener } from '@/services/listeners/firestoreListener';
import { ListenerIds, type Stop, uniqueListenerId } from '@/services/listeners/listenersManager';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { followRange } from '@/store/followRange';
import { isAdmin } from '@/store/selectors/company';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { requestQueries, requestsOf } from '../references';
import { byId } from './byId';

interface DeliveredRequests {
  /** Newest first. */
  requestIds: string[];
  requestCache: [string, TimeOffRequest][];
}

interface DeliveredDays {
  days: readonly string[];
  /** Those that touch any of the days. */
  requests: [string, TimeOffRequest][];
}

/** Follows the newest requests that the user may see; all of them with the limit 0. */
export function listenToTimeOffRequests(limit: number, deliver: (requests: DeliveredRequests) => void): AppThunk<Stop> {
  return (_dispatch, getState) => {
    const { pin } = getCompany(getState());
    const { id: userId } = getActiveUser(getState());
    if (!pin || !userId) return () => {};
    const constraints: QueryConstraint[] = [orderBy('createdAt', 'desc')];
    if (!isAdmin(getState())) constraints.push(where('submittedBy', '==', userId));
    if (limit > 0) constraints.push(first(limit));
    return addFirestoreListener(
      ListenerIds.TIME_OFF_REQUESTS_PAGINATED,
      query(requestsOf(pin), ...constraints),
      (snapshot) => {
        const requestCache = byId(snapshot);
        if (getCompany(getState()).pin === pin) deliver({ requestIds: requestCache.map(([id]) => id), requestCache });
      },
    );
  };
}

/**
 * Follows the requests of a range by day: of one member, or of all whom the user may see. `isLoaded` tells that the
 * store has just got them from the server, so that what the device remembers can only be older.
 */
export function listenToTimeOffRequestsDateRange(
  range: DateRange,
  userId?: string | null,
  isLoaded = false,
): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const visible = userId || (isAdmin(getState()) ? null : getActiveUser(getState()).id);
    const { arrive, fail, leave } = dispatch(followRange({ ...range, records: 'leave', userId }));
    if (isLoaded) arrive();

    const parts = requestQueries(pin, range, visible);
    // They first arrive together: the first days alone would pass for a range without leave.
    const awaited = new Set(parts);
    const unconfirmed = new Set(parts);
    const arrived = new Map<(typeof parts)[number], DeliveredDays>();
    const deliver = (part: (typeof parts)[number], snapshot: QuerySnapshot<TimeOffRequest, TimeOffRequest>) => {
      const requests = byId(snapshot);
      const { fromCache } = snapshot.metadata;
      // The device may know some of the requests only: a day without any says nothing.
      const isKnown = (day: string) => !fromCache || requests.some(([, request]) => request.days.includes(day));
      awaited.delete(part);
      if (!fromCache) unconfirmed.delete(part);
      arrived.set(part, { days: part.days.filter(isKnown), requests });
      if (awaited.size > 0) return;
      dispatch(forCompany(pin, daysLoaded([...arrived.values()], userId)));
      arrived.clear();
      if (unconfirmed.size === 0) arrive();
    };
    const stops = parts.map((part) => {
      const id = uniqueListenerId('time_off_requests_by_date');
      const onNext = (snapshot: QuerySnapshot<TimeOffRequest, TimeOffRequest>) => deliver(part, snapshot);
      return isLoaded
        ? addKeptListener(id, part.query, onNext, fail)
        : addFirestoreListener(id, part.query, onNext, fail, { includeMetadataChanges: true });
    });
    return () => {
      for (const stop of stops) stop();
      leave();
    };
  };
}

export function daysLoaded(parts: readonly DeliveredDays[], userId?: string | null) {
  const requestsByDate = parts.flatMap(({ days, requests }) =>
    days.map((day): [string, string[]] => [
      day,
      requests.filter(([, request]) => request.days.includes(day)).map(([id]) => id),
    ]),
  );
  const requestCache = parts.flatMap(({ requests }) => requests);
  return { type: ActionTypes.TIME_OFF_REQUESTS_BY_DATE_LOADED, requestsByDate, requestCache, userId };
}
