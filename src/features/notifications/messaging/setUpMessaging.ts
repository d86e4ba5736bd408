import AsyncStorage from '@react-native-async-storage/async-storage';
import { colors } from '@/components/theme';
import { retryRequest } from '@/domain/utils/retry';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { createChannels } from '@/services/device/localNotifications';
import {
  askForNotifications,
  forgetLaunchingTap,
  listenToNotificationTaps,
  mayNotify,
  showNotification,
} from '@/services/device/notificationTray';
import type { DeviceNotification, PushService, RemoteMessage } from '@/services/device/notificationTypes';
import { onReturn } from '@/services/device/onReturn';
import { loadPushService } from '@/services/device/pushService';
import { wasRestarted } from '@/services/device/restart';
import type { Stop } from '@/services/listeners/listenersManager';
import { rootNavigation } from '@/services/navigation/navigationRef';
import { notify } from '@/services/reporting/notify';
import type { PushMessage } from '@/store/actions/notifications';
import { clearChatNotifications } from './delivered';
import { type ChatOnScreen, formatDeviceNotification, formatFCMMessage, isWorthShowing } from './messages';

interface MessagingHost {
  onToken(token: string): void;
  onTap(message: PushMessage): void;
  getOpenChat(): ChatOnScreen | undefined;
}

const PERMISSION_KEY = 'AMPLITUDE_NOTIFICATIONS_ENABLED_ASYNC';
const TOKEN_ATTEMPTS = 5;

/** A push may be delivered more than once. */
const seenIds = new Set<string>();

let isLaunchTaken = false;

/** Asks for the permission and listens to pushes and taps. The answer ends it, also while it is still under way. */
export function setUpMessaging(host: MessagingHost): Stop {
  const stops: Stop[] = [];
  let isStopped = false;
  const listen = (start: () => Stop) => {
    if (!isStopped) stops.push(start());
  };
  const onToken = (token?: string) => token && !isStopped && host.onToken(token);
  const onOpened = (push: RemoteMessage | null) => push && !isStopped && host.onTap(formatFCMMessage(push));

  async function start(): Promise<void> {
    await createChannels().catch(notify);
    const isGranted = await askForNotifications().catch(() => undefined);
    if (isStopped) return;
    sendAmplitudePermissionEvent(isGranted).catch(() => undefined);
    if (isGranted) return follow();
    // Whoever refused may allow it in the system's settings later.
    let isFollowing = false;
    const lookAgain = async () => {
      if (!(await mayNotify()) || isFollowing || isStopped) return;
      isFollowing = true;
      await follow();
    };
    listen(() => onReturn(() => void lookAgain().catch(notify)));
  }

  async function follow(): Promise<void> {
    // After a restart by the app itself, Android tells again of the notice that opened it before.
    const isOldLaunch = !isLaunchTaken && (await wasRestarted());
    if (isStopped) return;
    isLaunchTaken = true;
    if (isOldLaunch) forgetLaunchingTap();
    // Reminders work without pushes.
    listen(() => listenToNotificationTaps((notification) => handleLocalTap(notification, host)));
    clearChatNotifications().catch(notify);
    const pushes = await loadPushService();
    if (!pushes) return;
    listen(() => pushes.onTokenRefresh(onToken));
    listen(() => pushes.onMessage((push) => handleForegroundMessage(push, host)));
    listen(() => pushes.onOpened(onOpened));
    // Side by side: offline, the token's attempts would keep a tapped notice waiting.
    const launch = pushes.getInitialMessage().then((push) => isOldLaunch || onOpened(push));
    await Promise.all([launch, fetchToken(pushes).then(onToken)]);
  }

  start().catch(notify);
  return () => {
    isStopped = true;
    for (const stop of stops) stop();
  };
}

function fetchToken(pushes: PushService): Promise<string | undefined> {
  const request = async () => (await pushes.getToken()) || Promise.reject(new Error('The push token is empty'));
  return retryRequest(request, TOKEN_ATTEMPTS).catch(() => undefined);
}

function handleForegroundMessage(push: RemoteMessage, host: MessagingHost): void {
  const { id, title, message, data } = formatFCMMessage(push);
  if (seenIds.has(id)) return;
  seenIds.add(id);
  if (!isWorthShowing(data, rootNavigation.getCurrentRoute()?.name, host.getOpenChat())) return;
  const local = { id, title, message, data: { ...data, id, localNotification: true }, color: colors.secondary };
  showNotification(local).catch(notify);
  void trackAmplitude(AmplitudeEvents.local_notification_received, { title, message });
}

function handleLocalTap(notification: DeviceNotification, host: MessagingHost): void {
  // The tap on a push comes through the push service as well.
  if (notification.isLocal) host.onTap(formatDeviceNotification(notification));
  const { title, message } = notification;
  void trackAmplitude(AmplitudeEvents.local_notification_tap, { title, message });
}

/** Only an answer that differs from the last one is reported. */
async function sendAmplitudePermissionEvent(isGranted: boolean | undefined): Promise<void> {
  const value = isGranted === undefined ? 'UNKNOWN' : isGranted ? 'ON' : 'OFF';
  if (value === (await AsyncStorage.getItem(PERMISSION_KEY))) return;
  void trackAmplitude(AmplitudeEvents.notifications_enabled, { value });
  await AsyncStorage.setItem(PERMISSION_KEY, value);
}
