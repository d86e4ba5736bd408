import type { AppAction } from './actions';
import { ActionTypes } from './actionTypes';
import type { AppThunk } from './dispatch';

/** Sends the outcome of a load or a write, unless the user has left its company meanwhile. */
export function forCompany(companyPin: string, action: AppAction): AppThunk {
  return (dispatch, getState) => {
    if (getState().company.data.pin === companyPin) dispatch(action);
  };
}

/**
 * Empties what the slices keep through a change of company and a sign-out. To be sent at both, before the listeners of the
 * next company start.
 */
export function clearCompanyRecords(): AppThunk {
  return (dispatch) => {
    dispatch({ type: ActionTypes.CLIENTS_LOADED, clients: {} });
    dispatch({ type: ActionTypes.WORK_DAY_TASKS_LOADING_SUCCESS, workDayTasks: [], loaded: false });
    dispatch({ type: ActionTypes.TASK_LISTS_LOADING_SUCCESS, taskGroups: [], loaded: false });
    dispatch({ type: ActionTypes.UPDATE_UNREAD_NOTIFICATIONS, unread: [] });
    dispatch({ type: ActionTypes.LOAD_COMPANY_INVITE_LINK_SUCCESS, link: null });
  };
}
