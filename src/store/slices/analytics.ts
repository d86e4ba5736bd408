import type { AppAction } from '../actions';
import type { CompanyAnalytic } from '../actions/analytics';
import { ActionTypes } from '../actionTypes';

export interface AnalyticsState {
  data: CompanyAnalytic[] | null;
  loading: boolean;
  error: string | null;
  /** The one shown in detail. */
  current: CompanyAnalytic | null;
  currentLoading: boolean;
  currentError: string | null;
}

export const initialState: AnalyticsState = {
  data: null,
  loading: false,
  error: null,
  current: null,
  currentLoading: false,
  currentError: null,
};

export function analytics(state = initialState, action: AppAction): AnalyticsState {
  switch (action.type) {
    case ActionTypes.ANALYTICS_REQUEST:
      return { ...state, loading: true, error: null };
    case ActionTypes.ANALYTICS_REQUEST_SUCCESS:
      return { ...state, loading: false, data: action.analytics };
    case ActionTypes.ANALYTICS_REQUEST_FAILURE:
      return { ...state, loading: false, error: action.error };
    case ActionTypes.SINGLE_ANALYTIC_REQUEST:
      return { ...state, currentLoading: true, currentError: null };
    case ActionTypes.SINGLE_ANALYTIC_REQUEST_SUCCESS:
    case ActionTypes.SET_CURRENT_ANALYTIC:
      return { ...state, current: action.analytic, currentLoading: false };
    case ActionTypes.SINGLE_ANALYTIC_REQUEST_FAILURE:
      return { ...state, currentLoading: false, currentError: action.error };
    case ActionTypes.FIREBASE_AUTH_INACTIVE:
      return initialState;
    default:
      return state;
  }
}
