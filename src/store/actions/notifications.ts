import type { Notification, PushMessageData } from '@/domain/records/notification';
import type { NoFields } from './types';

export interface NotificationActions {
  /** Pushes may be set up on this device. */
  ENABLE_NOTIFICATIONS: NoFields;
  /** The user opened a notification. */
  NEW_NOTIFICATION: { notification: PushMessage };
  UPDATE_UNREAD_NOTIFICATIONS: { unread: Notification[] };
}

/** A received or tapped notification as it travels through the app. */
export interface PushMessage {
  id: string;
  title: string;
  message: string;
  data: PushMessageData;
}
