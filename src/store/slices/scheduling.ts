import { Map } from 'immutable';
import { lruMemoize } from 'reselect';
import { toDay } from '@/domain/dates/dates';
import type { Schedule } from '@/domain/records/schedule';
import { getDeletedScheduleDates, getScheduleDates } from '@/domain/schedules/scheduleDates';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';
import { keepRecord, mergeEntries } from '../keepIdentity';
import {
  type ListState,
  listStateFailureUpdater,
  listStateLoadingUpdater,
  listStateSuccessUpdater,
} from '../listStates';
import { isNear, type SliceTransform, storeFields } from '../persistence/transforms';
import { countReply, findReplyTarget } from '../taskReplies';

/** By day. */
export type ScheduleIds = Map<string, string[]>;

export interface SchedulingState {
  /** By id, without the overrides of single days. */
  cache: Map<string, Schedule>;
  /** Which schedules stand on each day. */
  ids: ScheduleIds;
  listState: Map<string, ListState>;
  lastLoaded: Map<string, number>;
  addLoading: boolean;
  addSuccess: boolean;
  addError: string | null;
  deleteLoading: boolean;
  deleteSuccess: boolean;
  deleteError: string | null;
  /** The instruction whose mark is being saved. */
  editInstructionLoading: string | null;
  editInstructionError: string | null;
  /** Its times are offered for the next new schedule. */
  lastCreatedSchedule: Schedule | null;
}

export const initialState: SchedulingState = {
  cache: Map(),
  ids: Map(),
  listState: Map(),
  lastLoaded: Map(),
  addLoading: false,
  addSuccess: false,
  addError: null,
  deleteLoading: false,
  deleteSuccess: false,
  deleteError: null,
  editInstructionLoading: null,
  editInstructionError: null,
  lastCreatedSchedule: null,
};

/** Whoever plans a large company looks at thousands of shifts in a year, and a phone has room for few megabytes. */
const selectStored = lruMemoize(
  (today: string, ids: ScheduleIds, lastLoaded: SchedulingState['lastLoaded'], cache: SchedulingState['cache']) => {
    const near = ids.filter((_, day) => isNear(today, day));
    const named = new Set(near.toList().flatMap((list) => list));
    // The list of chats shows the tasks of others, too.
    const isDiscussed = ({ instructions }: Schedule) => instructions?.some(({ replies }) => replies);
    return {
      ids: near,
      lastLoaded: lastLoaded.filter((_, day) => isNear(today, day)),
      cache: cache.filter((schedule, id) => named.has(id) || isDiscussed(schedule)),
    };
  },
);

const storedFields = storeFields(initialState, ['cache', 'ids', 'lastLoaded', 'lastCreatedSchedule']);

export const schedulingTransform: SliceTransform<SchedulingState> = {
  ...storedFields,
  save: (state) => storedFields.save({ ...state, ...selectStored(toDay(), state.ids, state.lastLoaded, state.cache) }),
};

export function scheduling(state = initialState, action: AppAction): SchedulingState {
  switch (action.type) {
    case ActionTypes.LOAD_SCHEDULES_REQUEST:
      return { ...state, listState: state.listState.update(action.date, listStateLoadingUpdater(action)) };
    case ActionTypes.LOAD_SCHEDULES_SUCCESS: {
      const { date, schedules, scheduleCache } = action;
      return {
        ...state,
        lastLoaded: state.lastLoaded.set(date, Date.now()),
        listState: state.listState.update(date, listStateSuccessUpdater()),
        cache: schedules.length > 0 ? mergeEntries(state.cache, scheduleCache) : state.cache,
        ids: state.ids.set(date, keepRecord(state.ids.get(date), schedules)),
      };
    }
    case ActionTypes.LOAD_SCHEDULES_FAILURE:
      return { ...state, listState: state.listState.update(action.date, listStateFailureUpdater(action)) };

    case ActionTypes.ADD_SCHEDULE_REQUEST:
      return { ...state, addLoading: true, addError: null, addSuccess: false };
    case ActionTypes.ADD_SCHEDULE_REQUEST_SUCCESS:
      return {
        ...fileSchedule(state, action.schedule, action.oldSchedule),
        addLoading: false,
        addSuccess: true,
        lastCreatedSchedule: action.schedule,
      };
    case ActionTypes.ADD_SCHEDULE_REQUEST_FAILURE:
      return { ...state, addLoading: false, addError: action.error };

    case ActionTypes.DELETE_SCHEDULE_REQUEST:
    case ActionTypes.DELETE_MASTER_SINGLE_SCHEDULE_REQUEST:
      return { ...state, deleteLoading: true, deleteError: null, deleteSuccess: false };
    case ActionTypes.DELETE_SCHEDULE_REQUEST_SUCCESS:
      return {
        ...state,
        deleteLoading: false,
        deleteSuccess: true,
        ids: takeOff(state.ids, action.schedule.id, action.dates),
        cache: state.cache.delete(action.schedule.id),
      };
    case ActionTypes.DELETE_MASTER_SINGLE_SCHEDULE_REQUEST_SUCCESS:
      return {
        ...fileSchedule(state, action.schedule, action.oldSchedule),
        deleteLoading: false,
        deleteSuccess: true,
      };
    case ActionTypes.DELETE_SCHEDULE_REQUEST_FAILURE:
    case ActionTypes.DELETE_MASTER_SINGLE_SCHEDULE_REQUEST_FAILURE:
      return { ...state, deleteLoading: false, deleteError: action.error };

    case ActionTypes.EDIT_SCHEDULE_INSTRUCTION_REQUEST:
      return { ...state, editInstructionLoading: action.note, editInstructionError: null };
    case ActionTypes.EDIT_SCHEDULE_INSTRUCTION_SUCCESS: {
      const { schedule } = action;
      return { ...state, editInstructionLoading: null, cache: state.cache.set(schedule.id, schedule) };
    }
    case ActionTypes.EDIT_SCHEDULE_INSTRUCTION_FAILURE:
      return { ...state, editInstructionLoading: null, editInstructionError: action.error };

    case ActionTypes.LOAD_CHAT_HISTORY_REQUEST_SUCCESS: {
      const cache = mergeEntries(state.cache, Object.entries(action.schedules));
      return cache === state.cache ? state : { ...state, cache };
    }
    case ActionTypes.ADD_MESSAGE_SUCCESS:
    case ActionTypes.DELETE_MESSAGE_SUCCESS: {
      const { scheduleId, instructionId } = findReplyTarget(action, 'schedule') ?? {};
      const schedule = scheduleId && state.cache.get(scheduleId);
      if (!schedule || !instructionId) return state;
      const counted = countReply(schedule, 'instructions', instructionId, action);
      return counted === schedule ? state : { ...state, cache: state.cache.set(schedule.id, counted) };
    }

    case ActionTypes.CHANGE_COMPANY:
    case ActionTypes.FIREBASE_AUTH_INACTIVE:
      return initialState;
    default:
      return state;
  }
}

/** Puts a saved schedule on its days and takes it off those that its old version had and it lacks. */
function fileSchedule(state: SchedulingState, schedule: Schedule, old: Schedule | null | undefined): SchedulingState {
  const left = old ? takeOff(state.ids, schedule.id, getDeletedScheduleDates(old, schedule)) : state.ids;
  const ids = left.withMutations((lists) => {
    for (const day of getScheduleDates(schedule)) {
      const list = lists.get(day) ?? [];
      if (!list.includes(schedule.id)) lists.set(day, [...list, schedule.id]);
    }
  });
  return { ...state, ids, cache: state.cache.set(schedule.id, schedule) };
}

function takeOff(ids: ScheduleIds, scheduleId: string, days: readonly string[]): ScheduleIds {
  return ids.withMutations((lists) => {
    for (const day of days) lists.set(day, lists.get(day)?.filter((id) => id !== scheduleId) ?? []);
  });
}
