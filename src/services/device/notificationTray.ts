import {
  addNotificationResponseReceivedListener,
  clearLastNotificationResponse,
  dismissAllNotificationsAsync,
  dismissNotificationAsync,
  getLastNotificationResponse,
  getPermissionsAsync,
  getPresentedNotificationsAsync,
  IosAuthorizationStatus,
  type Notification,
  type NotificationPermissionsStatus,
  type NotificationResponse,
  requestPermissionsAsync,
  setBadgeCountAsync,
  setNotificationHandler,
} from 'expo-notifications';
import type { Stop } from '../listeners/listenersManager';
import type { DeviceNotification } from './notificationTypes';

export { scheduleLocalNotification as showNotification } from './localNotifications';

/** One permission covers pushes and local notifications. */
export const askForNotifications = async (): Promise<boolean> =>
  isAllowed(await requestPermissionsAsync({ ios: { allowAlert: true, allowBadge: true, allowSound: true } }));

/** Asks nobody. */
export const mayNotify = async (): Promise<boolean> => isAllowed(await getPermissionsAsync());

function isAllowed({ granted, ios }: NotificationPermissionsStatus): boolean {
  if (granted || !ios) return granted;
  return ios.status === IosAuthorizationStatus.PROVISIONAL || ios.status === IosAuthorizationStatus.EPHEMERAL;
}

/** Also lets local notifications show while the app is in front. Pushes stay hidden there, or they would show twice. */
export function listenToNotificationTaps(onTap: (notification: DeviceNotification) => void): Stop {
  setNotificationHandler({
    async handleNotification(notification) {
      const { isLocal } = readNotification(notification);
      return { shouldShowBanner: isLocal, shouldShowList: isLocal, shouldPlaySound: isLocal, shouldSetBadge: false };
    },
  });
  const take = ({ notification }: NotificationResponse) => {
    // Else a restart of the app would find it again.
    clearLastNotificationResponse();
    onTap(readNotification(notification));
  };
  const taps = addNotificationResponseReceivedListener(take);
  // The tap that started the app was told before anybody listened.
  const launch = getLastNotificationResponse();
  if (launch) take(launch);
  return () => taps.remove();
}

/** Lets the tap that started the app lead nowhere. */
export const forgetLaunchingTap = (): void => clearLastNotificationResponse();

export const getDeliveredNotifications = async (): Promise<DeviceNotification[]> =>
  (await getPresentedNotificationsAsync()).map(readNotification);

export const removeDeliveredNotification = (id: string): Promise<void> => dismissNotificationAsync(id);

export const clearDeliveredNotifications = (): Promise<void> => dismissAllNotificationsAsync();

export async function clearIconBadge(): Promise<void> {
  await setBadgeCountAsync(0);
}

function readNotification({ request: { identifier, content, trigger } }: Notification): DeviceNotification {
  const push = trigger && 'type' in trigger && trigger.type === 'push' ? trigger : undefined;
  return {
    id: identifier,
    title: content.title ?? '',
    message: content.body ?? '',
    // On iOS a push's data lies in its payload.
    data: { ...push?.payload, ...content.data },
    isLocal: !push,
  };
}
