import { Map } from 'immutable';
import {
  removeScheduleFromRecordedDatesCache,
  updateRecordedDatesCacheForScheduleDates,
} from '@/domain/recordedDates/recordedSchedules';
import { addToRecordedDatesUpdater, deleteFromRecordedDatesMap } from '@/domain/recordedDates/recordedWorkDays';
import { updateWorkDaysCache } from '@/domain/recordedDates/workDaysCache';
import type { WorkDay } from '@/domain/records/workDay';
import { getShiftId } from '@/domain/workDays/joinOvernightShift';
import type { AppAction } from '../../actions';
import type { UnsentWorkDays } from '../../actions/workDays';
import { ActionTypes } from '../../actionTypes';
import { keepRecord } from '../../keepIdentity';
import { replaceDays } from './loads';
import type { WorkDaysState } from './state';

/** What the app writes shows at once: it is filed here until the server's copy arrives. */
export function reduceChanges(state: WorkDaysState, action: AppAction): WorkDaysState {
  switch (action.type) {
    case ActionTypes.ADD_WORK_DAY_REQUEST:
      return { ...state, addWorkDayLoading: true, addWorkDayResult: null, addWorkDayError: null };
    case ActionTypes.ADD_WORK_DAY_SUCCESS:
      return { ...file(state, action.workDay), addWorkDayLoading: false, addWorkDayResult: action.workDay };
    case ActionTypes.ADD_WORK_DAY_FAILURE:
      return { ...state, addWorkDayLoading: false, addWorkDayError: action.error };

    case ActionTypes.EDIT_WORK_DAY_REQUEST:
      return { ...state, editWorkDayLoading: true, editWorkDayResult: null, editWorkDayError: null };
    case ActionTypes.EDIT_WORK_DAY_SUCCESS: {
      const { workDay, oldWorkDay } = action;
      return {
        ...file(state, workDay, oldWorkDay),
        editWorkDayLoading: false,
        editWorkDayResult: workDay ?? oldWorkDay ?? null,
      };
    }
    case ActionTypes.EDIT_WORK_DAY_FAILURE:
      return { ...state, editWorkDayLoading: false, editWorkDayError: action.error };
    case ActionTypes.UPDATE_WORKDAY:
      return file(state, action.workDay, action.oldWorkDay);
    case ActionTypes.WORK_DAYS_UNSENT:
      return { ...takeArrived(state, action.unsent), unsent: keepRecord(state.unsent, action.unsent) };

    case ActionTypes.WORK_DAYS_DELETE_REQUEST:
      return { ...state, deleteLoading: true, deleteSuccess: null, deleteError: null };
    case ActionTypes.WORK_DAYS_DELETE_REQUEST_SUCCESS:
      return { ...file(state, null, action.workDay), deleteLoading: false, deleteSuccess: action.workDay };
    case ActionTypes.WORK_DAYS_DELETE_REQUEST_FAILURE:
      return { ...state, deleteLoading: false, deleteError: action.error };

    case ActionTypes.WORK_DAYS_ADD_TIMER:
      return {
        ...state,
        workDayStartTimerLoading: true,
        workDayStartTimerSuccess: null,
        workDayStartTimerError: null,
      };
    case ActionTypes.WORK_DAYS_ADD_TIMER_SUCCESS: {
      const { workDayTimer } = action;
      return {
        ...file(state, workDayTimer),
        workDayStartTimerLoading: false,
        workDayStartTimerSuccess: workDayTimer,
      };
    }
    case ActionTypes.WORK_DAYS_ADD_TIMER_FAILURE:
      return { ...state, workDayStartTimerLoading: false, workDayStartTimerError: action.error };

    case ActionTypes.WORK_DAYS_EDIT_TIMER:
      return { ...state, timerEditLoading: true, timerEditSuccess: false, timerEditError: null };
    case ActionTypes.WORK_DAYS_EDIT_TIMER_SUCCESS:
      return {
        ...file(state, action.workDayTimer, action.oldWorkDay),
        timerEditLoading: false,
        timerEditSuccess: true,
      };
    case ActionTypes.WORK_DAYS_EDIT_TIMER_FAILURE:
      return { ...state, timerEditLoading: false, timerEditError: action.error };

    case ActionTypes.WORK_DAYS_START_STOP_LUNCH:
      return { ...state, startStopLunchLoading: true, startStopLunchSuccess: false, startStopLunchError: null };
    case ActionTypes.WORK_DAYS_START_STOP_LUNCH_SUCCESS:
      return {
        ...file(state, action.workDayTimer, action.oldWorkDay),
        startStopLunchLoading: false,
        startStopLunchSuccess: true,
      };
    case ActionTypes.WORK_DAYS_START_STOP_LUNCH_FAILURE:
      return { ...state, startStopLunchLoading: false, startStopLunchError: action.error };

    case ActionTypes.WORK_DAYS_END_TIMER:
      return { ...state, workDayEndTimerLoading: true, workDayEndTimerSuccess: false, workDayEndTimerError: null };
    case ActionTypes.WORK_DAYS_END_TIMER_SUCCESS:
      return {
        ...file(state, action.workDay, action.oldWorkDay),
        workDayEndTimerLoading: false,
        workDayEndTimerSuccess: true,
      };
    case ActionTypes.WORK_DAYS_END_TIMER_FAILURE:
      return { ...state, workDayEndTimerLoading: false, workDayEndTimerError: action.error };

    case ActionTypes.PAY_WORK_DAYS_REQUEST:
      return { ...state, payLoading: true, paySuccess: false, payError: null };
    case ActionTypes.PAY_WORK_DAYS_REQUEST_SUCCESS: {
      const { userId, cache } = action;
      const days = state.employeeCache.get(userId) ?? Map();
      return {
        ...state,
        payLoading: false,
        paySuccess: true,
        employeeCache: state.employeeCache.set(userId, replaceDays(days, cache)),
      };
    }
    case ActionTypes.PAY_WORK_DAYS_REQUEST_FAILURE:
      return { ...state, payLoading: false, payError: action.error };

    case ActionTypes.ADD_SCHEDULE_REQUEST_SUCCESS: {
      const { schedule, oldSchedule, dates, removedDates } = action;
      return {
        ...state,
        recordedDates: updateRecordedDatesCacheForScheduleDates(
          state.recordedDates,
          oldSchedule,
          schedule,
          dates,
          removedDates,
        ),
      };
    }
    case ActionTypes.DELETE_SCHEDULE_REQUEST_SUCCESS:
      return {
        ...state,
        recordedDates: removeScheduleFromRecordedDatesCache(state.recordedDates, action.schedule, action.dates),
      };
    default:
      return state;
  }
}

/**
 * What no longer waits has arrived, maybe from another page of the browser. Where the lists only know what it has replaced, it
 * stands until they hear of that.
 */
function takeArrived(state: WorkDaysState, unsent: UnsentWorkDays | null): WorkDaysState {
  const { replaced = [], waiting = [] } = state.unsent ?? {};
  const gone = replaced.filter((old) => !unsent?.replaced.some(({ id }) => id === old.id));
  return gone.reduce((lists, old) => {
    const arrived = waiting.filter((workDay) => getShiftId(workDay) === getShiftId(old));
    if (arrived.length === 0 || !isLatest(lists, old)) return lists;
    const add = (next: WorkDaysState, workDay: WorkDay) => file(next, { ...workDay, offline: undefined });
    return arrived.reduce(add, file(lists, null, old));
  }, state);
}

/** Whether all that the lists hold of a shift is this version. */
function isLatest({ dailyCache, employeeCache, jobCache }: WorkDaysState, workDay: WorkDay): boolean {
  const { id, employeeID, jobId, queryDate, updatedAt } = workDay;
  const held = [dailyCache, employeeCache.get(employeeID), jobCache.get(jobId ?? '')]
    .flatMap((days) => days?.get(queryDate) ?? [])
    .filter((other) => getShiftId(other) === getShiftId(workDay));
  return held.length > 0 && held.every((other) => other.id === id && other.updatedAt === updatedAt);
}

/** Takes the old version out of the caches and off its day's record, and puts the new one in. Either may be missing. */
function file(state: WorkDaysState, workDay: WorkDay | null | undefined, oldWorkDay?: WorkDay | null): WorkDaysState {
  let { recordedDates } = state;
  if (oldWorkDay) recordedDates = deleteFromRecordedDatesMap(recordedDates, oldWorkDay);
  if (workDay) recordedDates = recordedDates.update(workDay.queryDate, addToRecordedDatesUpdater(workDay));
  return { ...state, ...updateWorkDaysCache(state, workDay, oldWorkDay), recordedDates };
}
