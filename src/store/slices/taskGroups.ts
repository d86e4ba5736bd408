import { OrderedMap } from 'immutable';
import type { TaskGroup } from '@/domain/records/task';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';
import { keepEntries } from '../keepIdentity';

export interface TaskGroupsState {
  /** By id, in the order in which they arrived. */
  cache: OrderedMap<string, TaskGroup>;
  /** The first answer has come, if only a failure. */
  loaded: boolean;
}

export const initialState: TaskGroupsState = { cache: OrderedMap(), loaded: false };

/** Outlives a change of company and a sign-out: `clearCompanyRecords` empties it. */
export function taskGroups(state = initialState, action: AppAction): TaskGroupsState {
  switch (action.type) {
    case ActionTypes.TASK_LISTS_LOADING_SUCCESS:
      return { cache: keepEntries(state.cache, action.taskGroups), loaded: action.loaded ?? true };
    case ActionTypes.TASK_LISTS_LOADING_ERROR:
      return { ...state, loaded: true };
    default:
      return state;
  }
}
