import { useCallback } from 'react';
import { rootNavigation } from '@/services/navigation/navigationRef';
import type { RouteName } from '@/services/navigation/routes';
import type { PushMessage } from '@/store/actions/notifications';
import { ActionTypes } from '@/store/actionTypes';
import { useAppDispatch } from '@/store/hooks';
import { getFeatures } from '@/store/selectors';
import { routeOfNotice } from './routeOfNotice';

/** Opens what a notice of the active company is about, and keeps it as the one opened last. */
export function useNotificationClickHandler(): (message: PushMessage) => void {
  const dispatch = useAppDispatch();
  return useCallback(
    (message) =>
      dispatch((_, getState) => {
        const route = routeOfNotice(message.data, getFeatures(getState()));
        if (route) rootNavigation.navigate<RouteName>(route[0], route[1]);
        // A copy, so that those who watch it hear the same notice a second time.
        dispatch({ type: ActionTypes.NEW_NOTIFICATION, notification: { ...message } });
      }),
    [dispatch],
  );
}
