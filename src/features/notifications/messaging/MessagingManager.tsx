import { useEffect } from 'react';
import { AppState } from 'react-native';
import { useUpdatedRef } from '@/components/hooks/hooks';
import { FirebaseAuthStates } from '@/domain/constants';
import { beforeSignOut } from '@/features/account';
import { authentication } from '@/services/firebase/auth';
import type { Stop } from '@/services/listeners/listenersManager';
import { notify } from '@/services/reporting/notify';
import { ActionTypes } from '@/store/actionTypes';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getActiveChatData, getActiveUser, getCompany, getFirebaseAuth } from '@/store/selectors';
import { keepRegistered, unRegisterToken } from '../operations/deviceTokens';
import { clearChatNotifications } from './delivered';
import { setUpMessaging } from './setUpMessaging';
import { useNotificationTaps } from './useNotificationTaps';

/** Brings the signed-in person's pushes to this device, and opens the tapped ones. */
export function MessagingManager() {
  const dispatch = useAppDispatch();
  const isEnabled = useAppSelector((state) => Boolean(state.notifications.enabled));
  const hasCompany = useAppSelector((state) => Boolean(getCompany(state).pin));
  useEffect(() => {
    if (hasCompany && !isEnabled) dispatch({ type: ActionTypes.ENABLE_NOTIFICATIONS });
  }, [dispatch, hasCompany, isEnabled]);

  const chatId = useAppSelector((state) => getActiveChatData(state)?.id);
  useEffect(() => {
    const clear = () => void clearChatNotifications(chatId).catch(notify);
    if (chatId) clear();
    const changes = AppState.addEventListener('change', (state) => state === 'active' && clear());
    return () => changes.remove();
  }, [chatId]);

  // Also a token that an earlier run has left.
  useEffect(() => beforeSignOut(unRegisterToken), []);

  const onTap = useNotificationTaps();
  const openChatId = useUpdatedRef(chatId);
  const userId = useAppSelector((state) =>
    getFirebaseAuth(state) === FirebaseAuthStates.ACTIVE ? getActiveUser(state).id : undefined,
  );
  useEffect(() => {
    if (!isEnabled || !userId) return undefined;
    let stop: Stop | undefined;
    let stopRegistering: Stop | undefined;
    // After a restart the store knows the user before the sign-in is back.
    const stopWaiting = authentication().onAuthStateChanged((account) => {
      if (!account) return;
      stop ??= setUpMessaging({
        onToken(token) {
          stopRegistering?.();
          stopRegistering = dispatch(keepRegistered(token));
        },
        onTap,
        getOpenChatId: () => openChatId.current,
      });
    });
    return () => {
      stopWaiting();
      stop?.();
      stopRegistering?.();
    };
  }, [dispatch, isEnabled, userId, onTap, openChatId]);
  return null;
}
