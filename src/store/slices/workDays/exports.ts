import type { AppAction } from '../../actions';
import { ActionTypes } from '../../actionTypes';
import type { WorkDaysState } from './state';

export function reduceExports(state: WorkDaysState, action: AppAction): WorkDaysState {
  switch (action.type) {
    case ActionTypes.EXPORT_PAY_PERIOD: {
      const { email, payPeriod } = action;
      const requested = { exportEmail: email, exportPayPeriod: payPeriod };
      return { ...state, ...requested, exportLoading: true, exportSuccess: null, exportError: null };
    }
    case ActionTypes.EXPORT_PAY_PERIOD_SUCCESS: {
      const { email, payPeriod, file } = action;
      return { ...state, exportLoading: false, exportSuccess: { email, payPeriod, file } };
    }
    case ActionTypes.EXPORT_PAY_PERIOD_FAILURE:
      return { ...state, exportLoading: false, exportError: action.error };
    case ActionTypes.EXPORT_AGAIN:
      return { ...state, exportLoading: false, exportSuccess: null, exportError: null };
    case ActionTypes.UPDATE_CUSTOM_EXPORT_SETTINGS:
      return { ...state, customExportSettings: action.customExportSettings };
    default:
      return state;
  }
}
