import AsyncStorage from '@react-native-async-storage/async-storage';
import { makeClockOutReminder } from '@/domain/workDays/clockOutReminder';
import { cancelLocalNotification, scheduleLocalNotification } from '@/services/device/localNotifications';

export const { startClockOutReminder, endClockOutReminder } = makeClockOutReminder({
  storage: AsyncStorage,
  notifications: { cancel: cancelLocalNotification, schedule: scheduleLocalNotification },
});
