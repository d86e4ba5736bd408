import { hasNativeFirebase } from '../firebase/nativeFirebase';
import type { PushService } from './notificationTypes';

/** Until a token is gone, phones still hand it out. */
let deletion: Promise<unknown> = Promise.resolve();

/** None in an app built without Firebase's service files. */
export async function loadPushService(): Promise<PushService | undefined> {
  if (!hasNativeFirebase()) return undefined;
  const fcm = await import('@react-native-firebase/messaging');
  const messaging = fcm.getMessaging();
  const getInitialMessage = () => fcm.getInitialNotification(messaging);
  return {
    getToken: () => deletion.then(() => fcm.getToken(messaging)),
    deleteToken() {
      const deleting = fcm.deleteToken(messaging);
      deletion = deleting.catch(() => {});
      return deleting;
    },
    onTokenRefresh: (listener) => fcm.onTokenRefresh(messaging, listener),
    getInitialMessage,
    onMessage: (listener) => fcm.onMessage(messaging, listener),
    onOpened: (listener) =>
      fcm.onNotificationOpenedApp(messaging, (message) => {
        // Phones also keep it as the one that launched the app, and would open it again for whoever signs in next.
        getInitialMessage().catch(() => {});
        listener(message);
      }),
  };
}
