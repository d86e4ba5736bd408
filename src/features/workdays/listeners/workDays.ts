import { DateKeys } from '@/domain/constants';
import { extrapolateDateRange } from '@/domain/dates/dateRanges';
import { extractError } from '@/domain/utils/errors';
import { formatDateRange } from '@/domain/utils/format';
import { formatWorkDays } from '@/domain/recordedDates/workDaysCache';
import type { DateRange } from '@/domain/records/dateRange';
import type { WorkDay } from '@/domain/records/workDay';
import { eachWithLists, withLists } from '@/domain/utils/storedLists';
import { loadHolidays } from '@/features/scheduling';
import { readValue } from '@/services/firebase/database';
import { type Stop, uniqueListenerId } from '@/services/listeners/listenersManager';
import { addChildrenListener } from '@/services/listeners/realtimeListener';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';
import { getJobHistory } from '../operations/readWorkDays';
import { daysOf } from '../references';
import { followIndex, readBesideChanges } from './followRecords';

// Each reads a list into the store, or as a listener keeps it there. `refresh` shows as loading.

/** The company's work days of a day. */
export function loadWorkDays(date: string, refresh = false, isListener = false): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    dispatch({ type: ActionTypes.WORK_DAYS_REQUEST, date, refresh, isListener });
    const source = daysOf(`WorkDaysMaster/${pin}`, date, date);
    const deliver = (workDays: readonly WorkDay[]) =>
      dispatch(forCompany(pin, { type: ActionTypes.WORK_DAYS_REQUEST_SUCCESS, cache: byDay(workDays), date }));
    const fail = (error: unknown) =>
      dispatch(forCompany(pin, { type: ActionTypes.WORK_DAYS_REQUEST_FAILURE, date, error: extractError(error) }));
    if (isListener) {
      const id = uniqueListenerId(`${DateKeys.daily}-${date}`);
      return addChildrenListener<WorkDay>(id, source, (days) => deliver([...days.values()].map(withLists)), fail);
    }
    const take = readBesideChanges(() => getState().workDays.dailyCache.get(date) ?? []);
    readValue<Record<string, WorkDay>>(source)
      .then((read) => deliver(take(Object.values(eachWithLists(read)))))
      .catch(fail);
    return () => {};
  };
}

/** The work days on a job on a day. */
export function loadWorkDaysJob(jobId: string, date: string, refresh = false, isListener = false): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const about = { jobId, date };
    const getHeld = () => getState().workDays.jobCache.get(jobId)?.get(date) ?? [];
    const request = { type: ActionTypes.WORK_DAYS_JOB_REQUEST, ...about, refresh, isListener } as const;
    dispatch(request);
    const id = isListener ? uniqueListenerId(`job-workdays-${jobId}-${date}`) : null;
    const deliver = (workDays: readonly WorkDay[]) => {
      // A failure stands until the next request.
      if (getState().workDays.jobListState.get(jobId)?.get(date)?.error) dispatch(forCompany(pin, request));
      const cache = byDay(workDays);
      dispatch(forCompany(pin, { type: ActionTypes.WORK_DAYS_JOB_REQUEST_SUCCESS, ...about, cache }));
    };
    const fail = (failure: unknown) => {
      const error = extractError(failure);
      dispatch(forCompany(pin, { type: ActionTypes.WORK_DAYS_JOB_REQUEST_FAILURE, ...about, error }));
    };
    return followIndex(daysOf(`WorkDaysJob/${pin}/${jobId}`, date, date), id, pin, getHeld, deliver, fail);
  };
}

/** An employee's work days in the weeks of a range. */
export function loadWorkDaysEmployee(userId: string, dateRange: DateRange, isListener = false): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    if (!pin) return () => {};
    const weeks = extrapolateDateRange(dateRange);
    const about = { userId, formattedDateRange: formatDateRange(dateRange) };
    const getHeld = () => [...(getState().workDays.employeeCache.get(userId)?.values() ?? [])].flat();
    const request = { type: ActionTypes.WORK_DAYS_EMPLOYEE_REQUEST, ...about, refresh: true } as const;
    dispatch(request);
    const source = daysOf(`WorkDays/${pin}/${userId}`, weeks.start, weeks.end);
    const id = isListener ? uniqueListenerId(`employee-workdays-${userId}`) : null;
    const deliver = (workDays: readonly WorkDay[]) => {
      const list = getState().workDays.employeeListState.get(userId)?.get(about.formattedDateRange);
      if (list?.error) dispatch(forCompany(pin, request));
      const loaded = { cache: formatWorkDays(workDays), dateRange, extrapolatedDateRange: weeks };
      dispatch(forCompany(pin, { type: ActionTypes.WORK_DAYS_EMPLOYEE_REQUEST_SUCCESS, ...about, ...loaded }));
    };
    const fail = (failure: unknown) => {
      const error = extractError(failure);
      dispatch(forCompany(pin, { type: ActionTypes.WORK_DAYS_EMPLOYEE_REQUEST_FAILURE, ...about, error }));
    };
    return followIndex(source, id, pin, getHeld, deliver, fail);
  };
}

/** Every work day on a job, with the holidays of that time. A stopped read ends nothing: the next job's may be under way. */
export function loadWorkDayJobHistory(jobId: string): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    dispatch({ type: ActionTypes.WORK_DAYS_JOB_HISTORY_REQUEST, jobId });
    const take = readBesideChanges(() => [...(getState().workDays.jobCache.get(jobId)?.values() ?? [])].flat());
    const reading = new AbortController();
    const { signal } = reading;
    getJobHistory(pin, jobId, signal).then(
      (read) => {
        if (signal.aborted) return;
        const workDays = take(read);
        const days = workDays.map(({ queryDate }) => queryDate).sort();
        const [start, end] = [days[0], days.at(-1)];
        if (start && end) dispatch(loadHolidays({ start, end }));
        const cache = byDay(workDays);
        dispatch(forCompany(pin, { type: ActionTypes.WORK_DAYS_JOB_HISTORY_REQUEST_SUCCESS, cache, jobId }));
      },
      (failure: unknown) => {
        if (signal.aborted) return;
        const error = extractError(failure);
        dispatch(forCompany(pin, { type: ActionTypes.WORK_DAYS_JOB_HISTORY_REQUEST_FAILURE, jobId, error }));
      },
    );
    return () => reading.abort();
  };
}

const byDay = (workDays: readonly WorkDay[]) => (workDays.length > 0 ? formatWorkDays(workDays) : null);
