import type { PushService } from './notificationTypes';

/** None in an app built without Firebase's service files, which lacks the native code. */
export async function loadPushService(): Promise<PushService | undefined> {
  try {
    const fcm = await import('@react-native-firebase/messaging');
    const messaging = fcm.getMessaging();
    return {
      getToken: () => fcm.getToken(messaging),
      deleteToken: () => fcm.deleteToken(messaging),
      onTokenRefresh: (listener) => fcm.onTokenRefresh(messaging, listener),
      getInitialMessage: () => fcm.getInitialNotification(messaging),
      onMessage: (listener) => fcm.onMessage(messaging, listener),
      onOpened: (listener) => fcm.onNotificationOpenedApp(messaging, listener),
    };
  } catch {
    return undefined;
  }
}
