import { addFirestoreListener } from '@/services/listeners/firestoreListener';
import { ListenerIds, type Stop } from '@/services/listeners/listenersManager';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { heldBy, unreadOf } from '../references';

/** Keeps the notices of the active company that the user has not read: every badge counts them. */
export function listenToUnreadNotifications(): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const { id: userId } = getActiveUser(getState());
    if (!pin || !userId) return () => {};
    return addFirestoreListener(ListenerIds.UNREAD_NOTIFICATIONS, unreadOf(pin, userId), (snapshot) => {
      const unread = heldBy(userId, snapshot).map((notice) => notice.data());
      dispatch(forCompany(pin, { type: ActionTypes.UPDATE_UNREAD_NOTIFICATIONS, unread }));
    });
  };
}
