import type { LocationPermission } from '@/store/actions/device';
import { ActionTypes } from '@/store/actionTypes';

export const updateLocationPermissionStatus = (status: LocationPermission) => ({
  type: ActionTypes.LOCATION_PERMISSION_STATUS,
  status,
});

export const isApproximate = (status?: LocationPermission) =>
  Boolean(status?.granted && (status.android?.accuracy === 'coarse' || status.ios?.accuracy === 'reduced'));

/** An approximate position does not tell one site from the next. */
export const mayLocate = (status?: LocationPermission) => Boolean(status?.granted) && !isApproximate(status);
