import { useCallback, useEffect, useState, useSyncExternalStore } from 'react';
import { openUncovered } from '@/components/hooks/layers';
import { navigationRef } from '@/services/navigation/navigationRef';
import { notify } from '@/services/reporting/notify';
import type { PushMessage } from '@/store/actions/notifications';
import { ActionTypes } from '@/store/actionTypes';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany, getUsersCompanies, selectNavigationStack } from '@/store/selectors';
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

  // A list that is out of date still gains a company that was joined elsewhere, but never one that the person has left.
  const companyPin = tap?.data.companyPin;
  const isMember = useAppSelector((state) => !!companyPin && Object.hasOwn(getUsersCompanies(state), companyPin));
  useEffect(() => {
    if (tap && companyPin && isMember) dispatch({ type: ActionTypes.SET_COMPANY_ACTIVE, companyPin });
  }, [dispatch, tap, companyPin, isMember]);

  useEffect(() => {
    if (!tap || !isReady || (companyPin && companyPin !== pin)) return undefined;
    const timer = setTimeout(() => {
      setTap(undefined);
      open(tap);
      if (tap.data.type) clearNotifications(tap.data.type).catch(notify);
    }, OPENING_DELAY);
    return () => clearTimeout(timer);
  }, [tap, companyPin, isReady, pin, open]);

  return useCallback((message) => openUncovered(() => setTap(message)), []);
}

const followNavigator = (onChange: () => void) => navigationRef.addListener('ready', onChange);
