import { List, Map, Set } from 'immutable';
import type { TotalsData } from '@/domain/records/totals';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';

/** The totals that the server computed, by the texts of `buildWorkDayTotalsCacheHash`. */
export interface WorkDayTotalsState {
  /** One entry for each request. */
  loading: List<string>;
  /** Those whose last request failed. */
  failed: Set<string>;
  totals: Map<string, TotalsData>;
}

export const initialState: WorkDayTotalsState = { loading: List(), failed: Set(), totals: Map() };

export function workDayTotals(state = initialState, action: AppAction): WorkDayTotalsState {
  switch (action.type) {
    case ActionTypes.WORKDAY_TOTALS_LOADING:
      return { ...state, loading: state.loading.push(action.hash), failed: state.failed.delete(action.hash) };
    case ActionTypes.WORKDAY_TOTALS_SUCCESS:
      return {
        loading: without(state.loading, action.hash),
        failed: state.failed.delete(action.hash),
        totals: state.totals.set(action.hash, action.totals),
      };
    case ActionTypes.WORKDAY_TOTALS_FAILURE:
      return { ...state, loading: without(state.loading, action.hash), failed: state.failed.add(action.hash) };
    case ActionTypes.CHANGE_COMPANY:
    case ActionTypes.FIREBASE_AUTH_INACTIVE:
      return initialState;
    default:
      return state;
  }
}

function without(hashes: List<string>, hash: string): List<string> {
  return hashes.filter((entry) => entry !== hash);
}
