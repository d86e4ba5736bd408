import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';

export interface AppState {
  /** The developers' switch. */
  testMode: boolean;
  /** Two-letter region code. */
  region: string;
  firstLaunch: boolean;
  advancedSettings: AdvancedSettings;
  /** The lock of a test build has been passed on this device. */
  devVerified: boolean;
}

export interface AdvancedSettings {
  /** Clock photos are taken with the simple camera. */
  simplifiedCameraEnabled: boolean;
}

export const initialState: AppState = {
  testMode: false,
  region: 'us',
  firstLaunch: true,
  advancedSettings: { simplifiedCameraEnabled: false },
  devVerified: false,
};

export function app(state = initialState, action: AppAction): AppState {
  switch (action.type) {
    case ActionTypes.SET_FIRST_LAUNCH_STATUS:
      return { ...state, firstLaunch: action.status };
    case ActionTypes.TOGGLE_TEST_MODE:
      return { ...state, testMode: !state.testMode };
    case ActionTypes.SET_DEVICE_REGION:
      return { ...state, region: action.region };
    case ActionTypes.SET_SIMPLIFIED_CAMERA:
      return {
        ...state,
        advancedSettings: { ...state.advancedSettings, simplifiedCameraEnabled: action.enabled },
      };
    case ActionTypes.DEV_VERIFIED:
      return { ...state, devVerified: true };
    default:
      return state;
  }
}
