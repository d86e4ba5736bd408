export { listenToNotifications } from './listeners/notifications';
export { listenToUnreadNotifications } from './listeners/unreadNotifications';
export { registerToken } from './operations/deviceTokens';
export {
  clearAllNotifications,
  clearNotification,
  markAllNotificationsRead,
  markNotificationsRead,
} from './operations/notices';
export { getPushSettings, updatePushSettings } from './operations/pushSettings';
