import { AppState, Platform } from 'react-native';
import {
  clearIconBadge,
  getDeliveredNotifications,
  removeDeliveredNotification,
} from '@/services/device/notificationTray';
import type { DeviceNotification } from '@/services/device/notificationTypes';
import { type ChatOnScreen, isAboutChat, isOfChat } from './messages';

/** On iOS, takes the delivered notifications of a kind out of the tray. */
export async function clearNotifications(type: string): Promise<void> {
  if (Platform.OS !== 'ios' || AppState.currentState === 'background') return;
  await remove((await getDeliveredNotifications()).filter(({ data }) => data.type === type));
}

/** On iOS, takes a chat's notifications out of the tray, and the badge off the icon when no other chat has any. */
export async function clearChatNotifications(chat?: ChatOnScreen): Promise<void> {
  if (Platform.OS !== 'ios') return;
  const ofChats = (await getDeliveredNotifications()).filter(({ data }) => typeof data.chatId === 'string');
  const read = ofChats.filter(({ data }) => isOfChat(data, chat));
  await remove(read);
  if (!ofChats.some((other) => !read.includes(other) && isAboutChat(other.data))) await clearIconBadge();
}

const remove = (notifications: DeviceNotification[]) =>
  Promise.all(notifications.map(({ id }) => removeDeliveredNotification(id)));
