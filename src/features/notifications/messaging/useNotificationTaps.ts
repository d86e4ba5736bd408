import { useCallback, useEffect, useState, useSyncExternalStore } from 'react';
import { navigationRef } from '@/services/navigation/navigationRef';
import { notify } from '@/services/reporting/notify';
import type { PushMessage } from '@/store/actions/notifications';
import { ActionTypes } from '@/store/actionTypes';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getActiveCompanyPin, getCompany, selectNavigationStack } from '@/store/selectors';
import { clearNotifications } from './delivered';
import { useNotificationClickHandler } from './useNotificationClickHandler';

/** Time for the screens of a company to be put in place. */
const OPENING_DELAY = 50;

/** Takes taps on notifications. Each waits for its company and for the navigator; of several the last one counts. */
export function useNotificationTaps(): (message: PushMessage) => void {
  const dispatch = useAppDispatch();
  const open = useNotificationClickHandler();
  const [tap, setTap] = useState<PushMessage>();
  const pin = useAppSelector((state) => getCompany(state).pin);
  const stack = useAppSelector(selectNavigationStack);
  const isNavigatorReady = useSyncExternalStore(followNavigator, navigationRef.isReady);
  const isReady = isNavigatorReady && (stack === 'admin' || stack === 'employee');

  useEffect(() => {
    if (!tap || !isReady || (tap.data.companyPin && tap.data.companyPin !== pin)) return undefined;
    const timer = setTimeout(() => {
      setTap(undefined);
      open(tap);
      if (tap.data.type) clearNotifications(tap.data.type).catch(notify);
    }, OPENING_DELAY);
    return () => clearTimeout(timer);
  }, [tap, isReady, pin, open]);

  return useCallback(
    (message) =>
      dispatch((_, getState) => {
        setTap(message);
        const { companyPin } = message.data;
        if (!companyPin || companyPin === getActiveCompanyPin(getState())) return;
        dispatch({ type: ActionTypes.SET_COMPANY_ACTIVE, companyPin });
      }),
    [dispatch],
  );
}

const followNavigator = (onChange: () => void) => navigationRef.addListener('ready', onChange);
