import { useEffect } from 'react';
import { checkLocationPermission } from '@/services/device/permissions';
import { ActionTypes } from '@/store/actionTypes';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { isGpsTimesheetsEnabled } from '@/store/selectors';

/** Looks up the location permission when the company starts to record places. Draws nothing. */
export const PermissionsManager = () => {
  const dispatch = useAppDispatch();
  const isEnabled = useAppSelector(isGpsTimesheetsEnabled);
  useEffect(() => {
    if (!isEnabled) return;
    checkLocationPermission()
      .then((status) => dispatch({ type: ActionTypes.LOCATION_PERMISSION_STATUS, status }))
      // Some browsers cannot tell.
      .catch(() => undefined);
  }, [dispatch, isEnabled]);
  return null;
};
