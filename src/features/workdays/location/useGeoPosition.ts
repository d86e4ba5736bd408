import { useEffect, useMemo, useRef } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import type { GeoPosition } from '@/domain/records/workDay';
import { errorHasCode } from '@/domain/utils/errors';
import { t } from '@/i18n';
import { getPosition, watchPosition } from '@/services/device/location';
import { checkLocationPermission } from '@/services/device/permissions';
import type { AppThunk } from '@/store/dispatch';
import { useAppDispatch } from '@/store/hooks';
import { mayLocate, updateLocationPermissionStatus } from './permissionStatus';

export interface LocationResult {
  position: GeoPosition;
}

type Problem = 'permission' | 'disabled' | 'not_found';

/** The device's position, once or whenever it moves. Each failure is alerted here; a watch ends with its component. */
export function useGeoPosition() {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const watch = useRef<{ stop?: () => void }>(undefined);
  useEffect(
    () => () => {
      watch.current?.stop?.();
      watch.current = undefined;
    },
    [],
  );

  return useMemo(() => {
    const tell = (problem: Problem) =>
      alert(t(`work_day:location_${problem}_error_title`), t(`work_day:location_${problem}_error_message`));

    async function getLocation(): Promise<LocationResult | null> {
      try {
        if (await dispatch(readPermission())) return { position: await getPosition() };
        tell('permission');
      } catch (error) {
        tell(problemOf(error));
      }
      return null;
    }

    async function watchLocation(onPosition: (result: LocationResult) => void, onError: (reason: unknown) => void) {
      watch.current?.stop?.();
      const own: { stop?: () => void } = {};
      watch.current = own;
      const fail = (reason: unknown, problem = problemOf(reason)) => {
        onError(reason);
        tell(problem);
      };
      if (!(await dispatch(readPermission()))) return fail('missing-permission', 'permission');
      try {
        own.stop = await watchPosition((position) => {
          try {
            onPosition({ position });
          } catch (error) {
            fail(error);
          }
        }, fail);
        // Replaced or unmounted while it was starting.
        if (watch.current !== own) own.stop();
      } catch (error) {
        fail(error);
      }
    }

    return { getLocation, watchLocation };
  }, [alert, dispatch]);
}

/** The permission may have been taken back in the system's settings. */
function readPermission(): AppThunk<Promise<boolean>> {
  return async (dispatch, getState) => {
    const status = await checkLocationPermission().catch(() => undefined);
    const stored = getState().permissions.locationStatus;
    if (status && (stored?.granted !== status.granted || mayLocate(stored) !== mayLocate(status))) {
      dispatch(updateLocationPermissionStatus(status));
    }
    return Boolean(status?.granted);
  };
}

/** By the error codes of browsers, Android and iOS. */
const PROBLEMS: Partial<Record<string, Problem>> = {
  1: 'permission',
  ERR_LOCATION_UNAUTHORIZED: 'permission',
  ERR_DENIED_FOREGROUND_LOCATION_PERMISSION: 'permission',
  ERR_LOCATION_SETTINGS_UNSATISFIED: 'disabled',
  ERR_LOCATION_SERVICES_DISABLED: 'disabled',
};

const problemOf = (error: unknown): Problem => (errorHasCode(error) && PROBLEMS[String(error.code)]) || 'not_found';
