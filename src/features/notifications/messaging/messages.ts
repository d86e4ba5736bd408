import { LinkMessageTypes } from '@/domain/constants';
import type { PushMessageData } from '@/domain/records/notification';
import { generateUid } from '@/domain/utils/ids';
import type { DeviceNotification, RemoteMessage } from '@/services/device/notificationTypes';
import type { PushMessage } from '@/store/actions/notifications';

export const formatFCMMessage = ({ messageId, notification, data }: RemoteMessage): PushMessage => ({
  id: messageId || generateUid(),
  title: notification?.title ?? '',
  message: notification?.body ?? '',
  data: data ?? {},
});

export const formatDeviceNotification = ({ id, title, message, data }: DeviceNotification): PushMessage => ({
  id,
  title,
  message,
  data,
});

export const isAboutChat = ({ type }: PushMessageData): boolean =>
  type === LinkMessageTypes.chatMessageReceived || type === LinkMessageTypes.announcementAdded;

/** Chats are known by their company too: every company's team chat has the same id. */
export type ChatOnScreen = Required<Pick<PushMessageData, 'companyPin' | 'chatId'>>;

export const isOfChat = (data: PushMessageData, chat: ChatOnScreen | undefined): boolean =>
  !!chat && data.chatId === chat.chatId && data.companyPin === chat.companyPin;

/** Whether a push that arrives in front has something to tell: not the silent ones, nor those of the chat on screen. */
export function isWorthShowing(data: PushMessageData, route?: string, openChat?: ChatOnScreen): boolean {
  if (data['af-uinstall-tracking']) return false;
  const isInChat = route === 'chat' || route === 'task-chat';
  return !(isInChat && isAboutChat(data) && isOfChat(data, openChat));
}
