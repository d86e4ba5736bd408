import { Map } from 'immutable';
import { daysBetween } from '@/domain/dates/dates';
import type { DateRange } from '@/domain/records/dateRange';
import { mergeDateRange } from '@/domain/utils/collections';
import type { AppAction } from '../../actions';
import type { WorkDaysByDay } from '../../actions/workDays';
import { ActionTypes } from '../../actionTypes';
import { keepList, keepRecord } from '../../keepIdentity';
import { listStateFailureUpdater, listStateLoadingUpdater, listStateSuccessUpdater } from '../../listStates';
import type { WorkDayLists, WorkDaysState } from './state';

/** What arrives from the server, once or as a live delivery, replaces the days that it covers. */
export function reduceLoads(state: WorkDaysState, action: AppAction): WorkDaysState {
  switch (action.type) {
    case ActionTypes.WORK_DAYS_REQUEST:
      return { ...state, dailyListState: state.dailyListState.update(action.date, listStateLoadingUpdater(action)) };
    case ActionTypes.WORK_DAYS_REQUEST_SUCCESS: {
      const { date, cache } = action;
      const loaded = {
        ...state,
        dailyListState: state.dailyListState.update(date, listStateSuccessUpdater()),
        dailyLastLoaded: state.dailyLastLoaded.set(date, Date.now()),
        dailyCache: cache ? replaceDays(state.dailyCache, cache) : state.dailyCache.delete(date),
      };
      return dropOldestDay(loaded, date);
    }
    case ActionTypes.WORK_DAYS_REQUEST_FAILURE:
      return { ...state, dailyListState: state.dailyListState.update(action.date, listStateFailureUpdater(action)) };

    case ActionTypes.WORK_DAYS_EMPLOYEE_REQUEST:
      return {
        ...state,
        employeeListState: updateAt(
          state.employeeListState,
          action.userId,
          action.formattedDateRange,
          listStateLoadingUpdater(action),
        ),
      };
    case ActionTypes.WORK_DAYS_EMPLOYEE_REQUEST_SUCCESS: {
      const { userId, formattedDateRange, extrapolatedDateRange, cache } = action;
      const days = state.employeeCache.get(userId) ?? Map();
      return {
        ...state,
        employeeListState: updateAt(state.employeeListState, userId, formattedDateRange, listStateSuccessUpdater()),
        userLastLoaded: updateAt(state.userLastLoaded, userId, formattedDateRange, Date.now),
        employeeCache: state.employeeCache.set(
          userId,
          mergeDateRange(extrapolatedDateRange, days, replaceDays(days, cache, Map())),
        ),
      };
    }
    case ActionTypes.WORK_DAYS_EMPLOYEE_REQUEST_FAILURE:
      return {
        ...state,
        employeeListState: updateAt(
          state.employeeListState,
          action.userId,
          action.formattedDateRange,
          listStateFailureUpdater(action),
        ),
      };

    case ActionTypes.WORK_DAYS_JOB_REQUEST:
      return {
        ...state,
        jobListState: updateAt(state.jobListState, action.jobId, action.date, listStateLoadingUpdater(action)),
      };
    case ActionTypes.WORK_DAYS_JOB_REQUEST_SUCCESS: {
      const { jobId, date, cache } = action;
      const days = state.jobCache.get(jobId) ?? Map();
      return {
        ...state,
        jobListState: updateAt(state.jobListState, jobId, date, listStateSuccessUpdater()),
        jobLastLoaded: updateAt(state.jobLastLoaded, jobId, date, Date.now),
        jobCache: state.jobCache.set(jobId, cache ? replaceDays(days, cache) : days.delete(date)),
      };
    }
    case ActionTypes.WORK_DAYS_JOB_REQUEST_FAILURE:
      return {
        ...state,
        jobListState: updateAt(state.jobListState, action.jobId, action.date, listStateFailureUpdater(action)),
      };

    case ActionTypes.WORK_DAYS_JOB_HISTORY_REQUEST:
      return { ...state, jobHistoryLoading: true, jobHistoryError: null };
    case ActionTypes.WORK_DAYS_JOB_HISTORY_REQUEST_SUCCESS: {
      const { jobId, cache } = action;
      const days = state.jobCache.get(jobId) ?? Map();
      return {
        ...state,
        jobHistoryLoading: false,
        jobCache: cache ? state.jobCache.set(jobId, replaceDays(days, cache, Map())) : state.jobCache.delete(jobId),
      };
    }
    case ActionTypes.WORK_DAYS_JOB_HISTORY_REQUEST_FAILURE:
      return { ...state, jobHistoryLoading: false, jobHistoryError: action.error };

    case ActionTypes.RECORDED_DATES_REQUEST:
    case ActionTypes.RECORDED_DATE_SINGLE_REQUEST:
      return {
        ...('kept' in action && action.kept ? keepRecordedDates(state, action.kept) : state),
        recordedDatesLoading: action.refresh ? action.formattedDateRange : null,
        recordedDatesError: state.recordedDatesError.delete(action.formattedDateRange),
      };
    case ActionTypes.RECORDED_DATES_REQUEST_SUCCESS: {
      const loaded = Map(action.recordedDates).map((record, day) => keepRecord(state.recordedDates.get(day), record));
      return {
        ...recordedDatesLoaded(state, action.formattedDateRange),
        recordedDates: mergeDateRange(action.extrapolateDateRange, state.recordedDates, loaded),
      };
    }
    case ActionTypes.RECORDED_DATE_SINGLE_REQUEST_SUCCESS:
      return {
        ...recordedDatesLoaded(state, action.formattedDateRange),
        recordedDates: state.recordedDates.update(action.date, (record) => keepRecord(record, action.recordedDates)),
      };
    case ActionTypes.RECORDED_DATES_REQUEST_FAILURE:
    case ActionTypes.RECORDED_DATE_SINGLE_REQUEST_FAILURE:
      return {
        ...state,
        recordedDatesLoading: null,
        recordedDatesError: state.recordedDatesError.set(action.formattedDateRange, action.error),
      };
    default:
      return state;
  }
}

/** Puts the lists of `cache` over those of `onto`. Work days that say what `days` already holds keep their identity. */
export function replaceDays(days: WorkDayLists, cache: WorkDaysByDay, onto = days): WorkDayLists {
  return onto.withMutations((lists) => {
    for (const [day, workDays] of cache) lists.set(day, keepList(days.get(day), workDays));
  });
}

/** A day of a large company weighs half a megabyte. */
const KEPT_DAYS = 16;

/** Makes room by forgetting the day that was delivered longest ago. The week around the newest may be in use. */
function dropOldestDay(state: WorkDaysState, newest: string): WorkDaysState {
  const { dailyCache, dailyLastLoaded, dailyListState } = state;
  if (dailyLastLoaded.size <= KEPT_DAYS) return state;
  const far = dailyLastLoaded.filter((_, day) => Math.abs(daysBetween(day, newest)) > 7);
  const day = far.keyOf(far.min() ?? 0) ?? '';
  return {
    ...state,
    dailyCache: dailyCache.delete(day),
    dailyLastLoaded: dailyLastLoaded.delete(day),
    dailyListState: dailyListState.delete(day),
  };
}

function keepRecordedDates(state: WorkDaysState, ranges: readonly DateRange[]): WorkDaysState {
  const isKept = (first: string, last = first) => ranges.some(({ start, end }) => start <= first && last <= end);
  const recordedDates = state.recordedDates.filter((_, day) => isKept(day));
  if (recordedDates.size === state.recordedDates.size) return state;
  // The keys are a range's first and last day.
  const recordedDatesLastLoaded = state.recordedDatesLastLoaded.filter((_, key) =>
    isKept(key.slice(0, 10), key.slice(11)),
  );
  return { ...state, recordedDates, recordedDatesLastLoaded };
}

function recordedDatesLoaded(state: WorkDaysState, formattedDateRange: string): WorkDaysState {
  return {
    ...state,
    recordedDatesLoading: null,
    recordedDatesLastLoaded: state.recordedDatesLastLoaded.set(formattedDateRange, Date.now()),
  };
}

function updateAt<T>(
  maps: Map<string, Map<string, T>>,
  owner: string,
  key: string,
  update: (value?: T) => T,
): Map<string, Map<string, T>> {
  return maps.update(owner, Map(), (map) => map.update(key, update));
}
