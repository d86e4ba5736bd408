/*
 * Loads the recorded dates of a range for the current company and reports the request, its result
 * or its failure to the store. The holidays of the range are loaded alongside. A single read and a
 * lasting listener share the same query and the same two handlers, so the store gets the same
 * actions from both.
 */
import { endAt, orderByChild, query, ref, startAt } from 'firebase/database';
import { extrapolateDateRange } from '@/domain/dates/dateRanges';
import { addDays, MINUTE_MS, toDay } from '@/domain/dates/dates';
import { extractError } from '@/domain/utils/errors';
import { formatDateRange } from '@/domain/utils/format';
import { getRecordedDatesListenerId } from '@/domain/utils/ids';
import type { DateRange } from '@/domain/records/dateRange';
import type { RecordedDate } from '@/domain/records/recordedDate';
import { loadHolidays } from '@/features/scheduling';
import { database, readValue } from '@/services/firebase/database';
import type { Stop } from '@/services/listeners/listenersManager';
import { addChildrenListener } from '@/services/listeners/realtimeListener';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';
import { STORED_DAYS } from '@/store/persistence/transforms';

/** For as long a range shows without a loading state when it is opened again. */
const FRESH = 11 * MINUTE_MS;

/**
 * Reads into the store who has worked, is planned or is off on the days of a range, and its holidays. As a listener it keeps
 * them there: one range for each screen.
 */
export function getRecordedDates(
  dateRange: DateRange,
  extrapolate = false,
  isListener = false,
  screenId?: string,
): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    // Without a company nothing is requested, and the caller still gets a function it can call.
    if (!pin) return () => {};
    const range = extrapolate ? extrapolateDateRange(dateRange) : dateRange;
    // Names the range as asked for, not the extended one. The request, its outcome and the lookup
    // of the last load must all use this same key.
    const formattedDateRange = formatDateRange(dateRange);
    const stopHolidays = dispatch(loadHolidays(dateRange, isListener, screenId));
    const lastLoaded = getState().workDays.recordedDatesLastLoaded.get(formattedDateRange) ?? 0;
    // A range never loaded counts from 0 and is thus refreshed. One loaded ten minutes ago is not;
    // from eleven minutes on it is.
    const refresh = Date.now() - lastLoaded >= FRESH;
    // The new range is added by hand to those already shown, so that its days count as needed too.
    const kept = findNeeded([dateRange, ...getState().dates.currentDateRange.values()]);
    dispatch({ type: ActionTypes.RECORDED_DATES_REQUEST, formattedDateRange, refresh, extrapolate, kept });

    const deliver = (stored: Iterable<[string, RecordedDate]>) => {
      const loaded = { recordedDates: [...stored], dateRange, extrapolateDateRange: range };
      dispatch(forCompany(pin, { type: ActionTypes.RECORDED_DATES_REQUEST_SUCCESS, formattedDateRange, ...loaded }));
    };
    const fail = (failure: unknown) => {
      const error = extractError(failure);
      dispatch(forCompany(pin, { type: ActionTypes.RECORDED_DATES_REQUEST_FAILURE, formattedDateRange, error }));
    };
    const source = query(
      ref(database(), `RecordedDates/${pin}`),
      orderByChild('date'),
      startAt(range.start),
      endAt(range.end),
    );
    if (!isListener) {
      readValue<Record<string, RecordedDate>>(source)
        .then((read) => deliver(Object.entries(read ?? {})))
        .catch(fail);
      return () => {};
    }
    const stop = addChildrenListener<RecordedDate>(getRecordedDatesListenerId(screenId), source, deliver, fail);
    // Both subscriptions end together; stopping only the first would leave the holidays followed.
    return () => {
      stop();
      stopHolidays();
    };
  };
}

/** The days that stay on the device, and the weeks that each calendar shows. */
function findNeeded(shown: readonly DateRange[]): DateRange[] {
  const stored = { start: addDays(toDay(), -STORED_DAYS), end: addDays(toDay(), STORED_DAYS) };
  // Shown ranges are widened here even when the request itself did not ask for it.
  return [stored, ...shown.map(extrapolateDateRange)];
}
