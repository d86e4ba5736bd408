import type { UserPushSettings } from '@/domain/records/notification';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';

/** Which pushes the user gets in the active company. */
export interface PushSettingsState {
  data: UserPushSettings;
  loaded: boolean;
  loading: boolean;
  error: string | null;
}

export const defaultUserPushSettings: UserPushSettings = {
  notes: false,
  taskCompleted: false,
  workDaySubmit: false,
  clockIn: false,
};

export const initialState: PushSettingsState = {
  data: defaultUserPushSettings,
  loaded: false,
  loading: false,
  error: null,
};

export function pushSettings(state = initialState, action: AppAction): PushSettingsState {
  switch (action.type) {
    case ActionTypes.UPDATE_PUSH_SETTINGS:
      return { ...state, loading: true, error: null };
    case ActionTypes.PUSH_SETTINGS_REQUEST_SUCCESS:
    case ActionTypes.UPDATE_PUSH_SETTINGS_SUCCESS:
      return { ...state, loading: false, loaded: true, data: { ...state.data, ...action.pushSettings } };
    case ActionTypes.UPDATE_PUSH_SETTINGS_FAILURE:
      return { ...state, loading: false, error: action.error };
    case ActionTypes.CHANGE_COMPANY:
    case ActionTypes.FIREBASE_AUTH_INACTIVE:
      return initialState;
    default:
      return state;
  }
}
