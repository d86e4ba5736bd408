/*
 * Keeps the loaded holidays by day and the progress of creating and deleting one. Loads arrive for
 * a date range and are merged into the days already there, so `data` grows as ranges are visited.
 * A successful save changes `data` directly from the action, without waiting for another load.
 * Creating and deleting have separate flags and do not disturb each other.
 */
import { Map } from 'immutable';
import { mergeDateRange } from '@/domain/utils/collections';
import type { Holiday } from '@/domain/records/holiday';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';
import { keepRecord } from '../keepIdentity';
import { storeFields } from '../persistence/transforms';

export interface HolidaysState {
  /** By day, as far as they are loaded. */
  data: Map<string, Holiday>;
  createLoading: boolean;
  createSuccess: Holiday | null;
  createError: string | null;
  deleteLoading: boolean;
  deleteSuccess: Holiday | null;
  deleteError: string | null;
}

export const initialState: HolidaysState = {
  data: Map(),
  createLoading: false,
  createSuccess: null,
  createError: null,
  deleteLoading: false,
  deleteSuccess: null,
  deleteError: null,
};

/** A save that the end of a run cut short does not go on in the next. */
export const holidaysTransform = storeFields(initialState, ['data']);

export function holidays(state = initialState, action: AppAction): HolidaysState {
  switch (action.type) {
    case ActionTypes.GET_HOLIDAYS_SUCCESS: {
      // Each day is compared with the holiday already held for it, so that an unchanged one stays
      // the same object.
      const loaded = Map(action.holidays).map((holiday, day) => keepRecord(state.data.get(day), holiday));
      return { ...state, data: mergeDateRange(action.dateRange, state.data, loaded) };
    }
    case ActionTypes.CREATE_HOLIDAY_LOADING:
      // The last result goes too, so that an earlier holiday is not taken for the outcome of this
      // save.
      return { ...state, createLoading: true, createSuccess: null, createError: null };
    case ActionTypes.CREATE_HOLIDAY_SUCCESS: {
      const { holiday } = action;
      // The key is the holiday's own date, so a second one on 2024-05-01 takes the place of the
      // first.
      return { ...state, createLoading: false, createSuccess: holiday, data: state.data.set(holiday.date, holiday) };
    }
    case ActionTypes.CREATE_HOLIDAY_FAILURE:
      return { ...state, createLoading: false, createError: action.error };
    case ActionTypes.DELETE_HOLIDAY_LOADING:
      return { ...state, deleteLoading: true, deleteSuccess: null, deleteError: null };
    case ActionTypes.DELETE_HOLIDAY_SUCCESS: {
      const { holiday } = action;
      // `deleteSuccess` still holds the record after it has left `data`, until the next delete
      // starts.
      return { ...state, deleteLoading: false, deleteSuccess: holiday, data: state.data.delete(holiday.date) };
    }
    case ActionTypes.DELETE_HOLIDAY_FAILURE:
      return { ...state, deleteLoading: false, deleteError: action.error };
    case ActionTypes.CHANGE_COMPANY:
    case ActionTypes.FIREBASE_AUTH_INACTIVE:
      return initialState;
    default:
      return state;
  }
}
