import type { Notification } from '@/domain/records/notification';
import type { AppAction } from '../actions';
import type { PushMessage } from '../actions/notifications';
import { ActionTypes } from '../actionTypes';
import { keepList } from '../keepIdentity';
import { storeFields } from '../persistence/transforms';

export interface NotificationsState {
  /** Pushes may be set up on this device; never taken back. */
  enabled?: boolean;
  /** The one opened last. */
  notification: PushMessage | null;
  /** The member's unread ones of the active company. */
  unread: Notification[];
}

export const initialState: NotificationsState = { notification: null, unread: [] };

export const notificationsTransform = storeFields(initialState, ['enabled']);

/** `unread` outlives a change of company and a sign-out: `clearCompanyRecords` empties it. */
export function notifications(state = initialState, action: AppAction): NotificationsState {
  switch (action.type) {
    case ActionTypes.ENABLE_NOTIFICATIONS:
      return { ...state, enabled: true };
    case ActionTypes.NEW_NOTIFICATION:
      return { ...state, notification: action.notification };
    case ActionTypes.UPDATE_UNREAD_NOTIFICATIONS:
      return { ...state, unread: keepList(state.unread, action.unread) };
    case ActionTypes.CHANGE_COMPANY:
    case ActionTypes.FIREBASE_AUTH_INACTIVE:
      return { ...state, notification: null };
    default:
      return state;
  }
}
