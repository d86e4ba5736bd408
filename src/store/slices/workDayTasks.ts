import { OrderedMap } from 'immutable';
import type { WorkDayTask } from '@/domain/records/task';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';
import { keepEntries } from '../keepIdentity';

export interface WorkDayTasksState {
  /** By id, in the order in which they arrived, deleted ones included. */
  cache: OrderedMap<string, WorkDayTask>;
  /** The first answer has come, if only a failure. */
  loaded: boolean;
}

export const initialState: WorkDayTasksState = { cache: OrderedMap(), loaded: false };

/** Outlives a change of company and a sign-out: `clearCompanyRecords` empties it. */
export function workDayTasks(state = initialState, action: AppAction): WorkDayTasksState {
  switch (action.type) {
    case ActionTypes.WORK_DAY_TASKS_LOADING_SUCCESS:
      return { cache: keepEntries(state.cache, action.workDayTasks), loaded: action.loaded ?? true };
    case ActionTypes.WORK_DAY_TASKS_LOADING_ERROR:
      return { ...state, loaded: true };
    default:
      return state;
  }
}
