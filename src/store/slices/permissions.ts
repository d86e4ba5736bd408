import type { AppAction } from '../actions';
import type { LocationPermission } from '../actions/device';
import { ActionTypes } from '../actionTypes';

export interface PermissionsState {
  locationStatus?: LocationPermission;
}

export const initialState: PermissionsState = {};

export function permissions(state = initialState, action: AppAction): PermissionsState {
  return action.type === ActionTypes.LOCATION_PERMISSION_STATUS ? { ...state, locationStatus: action.status } : state;
}
