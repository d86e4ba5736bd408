import { settings } from '@/settings';
import type { Stop } from '../listeners/listenersManager';
import type { LocalNotification } from './localNotificationTypes';
import type { DeviceNotification } from './notificationTypes';

const tapListeners = new Set<(notification: DeviceNotification) => void>();
const shown = new Map<string, { handle: Notification; notification: DeviceNotification }>();

/** Only the embedded backend pushes to browsers, so with a Firebase project there is nothing to ask for. */
export async function askForNotifications(): Promise<boolean> {
  if (settings.FIREBASE || typeof Notification === 'undefined') return false;
  if (Notification.permission !== 'default') return Notification.permission === 'granted';
  // Some browsers refuse a question that no click led to.
  if (!navigator.userActivation?.isActive) {
    await new Promise((resolve) => document.addEventListener('click', resolve, { once: true, capture: true }));
  }
  return (await Notification.requestPermission()) === 'granted';
}

/** Asks nobody. */
export const mayNotify = async (): Promise<boolean> =>
  !settings.FIREBASE && typeof Notification !== 'undefined' && Notification.permission === 'granted';

export async function showNotification({ id, title = '', message, data }: LocalNotification): Promise<void> {
  const notification = { id, title, message, data, isLocal: true };
  // With a tag, several open tabs show it once.
  const handle = new Notification(title, { body: message, tag: id });
  shown.set(id, { handle, notification });
  handle.addEventListener('close', () => shown.delete(id));
  handle.addEventListener('click', () => {
    window.focus();
    handle.close();
    for (const listener of tapListeners) listener(notification);
  });
}

export function listenToNotificationTaps(onTap: (notification: DeviceNotification) => void): Stop {
  tapListeners.add(onTap);
  return () => void tapListeners.delete(onTap);
}

/** No tap starts a page. */
export const forgetLaunchingTap = (): void => {};

export const getDeliveredNotifications = async (): Promise<DeviceNotification[]> =>
  [...shown.values()].map(({ notification }) => notification);

export const removeDeliveredNotification = async (id: string): Promise<void> => shown.get(id)?.handle.close();

export async function clearDeliveredNotifications(): Promise<void> {
  for (const { handle } of shown.values()) handle.close();
}

/** A page has no icon to badge. */
export async function clearIconBadge(): Promise<void> {}
