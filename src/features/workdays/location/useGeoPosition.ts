import { useMemo } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import type { GeoPosition } from '@/domain/records/workDay';
import { errorHasCode } from '@/domain/utils/errors';
import { t } from '@/i18n';
import { getPosition, watchPosition } from '@/services/device/location';
import { checkLocationPermission } from '@/services/device/permissions';
import type { Stop } from '@/services/listeners/listenersManager';
import type { AppThunk } from '@/store/dispatch';
import { useAppDispatch } from '@/store/hooks';
import { mayLocate, updateLocationPermissionStatus } from './permissionStatus';

export interface LocationResult {
  position: GeoPosition;
}

type Problem = 'permission' | 'disabled' | 'not_found';

/** The device's position, once or whenever it moves. Each failure is alerted here. */
export function useGeoPosition() {
  const dispatch = useAppDispatch();
  const alert = useAlert();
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

    /** Until the returned function is called. */
    function watchLocation(onPosition: (result: LocationResult) => void, onError: () => void): Stop {
      let isOver = false;
      let stop: Stop | undefined;
      const fail = (reason: unknown, problem = problemOf(reason)) => {
        onError();
        tell(problem);
      };
      const start = async () => {
        if (!(await dispatch(readPermission()))) return fail(undefined, 'permission');
        stop = await watchPosition((position) => onPosition({ position }), fail);
        // It was ended while it was starting.
        if (isOver) stop();
      };
      start().catch(fail);
      return () => {
        isOver = true;
        stop?.();
      };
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
