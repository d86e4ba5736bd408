import {
  AndroidImportance,
  cancelScheduledNotificationAsync,
  SchedulableTriggerInputTypes,
  scheduleNotificationAsync,
  setNotificationChannelAsync,
} from 'expo-notifications';
import { Platform } from 'react-native';
import { PUSH_CHANNEL } from '@/domain/constants';
import type { LocalNotification } from './localNotificationTypes';

const LOCAL_NOTIFICATION_CHANNEL = 'local_notifications';

/** Takes the place of a waiting one with the same id. */
export async function scheduleLocalNotification(notification: LocalNotification): Promise<void> {
  const { id, title, message, data, date, color } = notification;
  const channelId = LOCAL_NOTIFICATION_CHANNEL;
  await createChannels();
  await scheduleNotificationAsync({
    identifier: id,
    content: { title, body: message, data, color },
    trigger: date === undefined ? { channelId } : { type: SchedulableTriggerInputTypes.DATE, date, channelId },
  });
}

export const cancelLocalNotification = (id: string): Promise<void> => cancelScheduledNotificationAsync(id);

/** Android shows nothing without a channel, which decides about the sound. Creating it again changes nothing. */
export async function createChannels(): Promise<void> {
  if (Platform.OS !== 'android') return;
  await setNotificationChannelAsync(PUSH_CHANNEL, {
    name: 'Company News',
    description: 'What your company and your team tell you',
    importance: AndroidImportance.HIGH,
  });
  await setNotificationChannelAsync(LOCAL_NOTIFICATION_CHANNEL, {
    name: 'Local Notifications',
    description: 'A channel to show local notifications',
    importance: AndroidImportance.HIGH,
    sound: null,
    enableVibrate: true,
  });
}
