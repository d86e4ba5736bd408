import AsyncStorage from '@react-native-async-storage/async-storage';
import { LinkMessageTypes, LocalPushNotificationIds } from '@/domain/constants';
import { HOUR_MS } from '@/domain/dates/dates';
import { LONG_DAY } from '@/domain/workDays/limits';
import { t } from '@/i18n';
import { cancelLocalNotification, scheduleLocalNotification } from '@/services/device/localNotifications';

// Reminds users to clock out, after the longest shift that their device has seen. It never fails a clock event.

const CLOCK_IN_KEY = 'SAVE_CLOCK_IN_TIME';
const SHIFT_LENGTH_KEY = 'MAX_SHIFT_LENGTH';
const DEFAULT_SHIFT_LENGTH = 8 * HOUR_MS;
const SHORTEST_LESSON = 3 * HOUR_MS;

const id = LocalPushNotificationIds.CLOCK_OUT_REMINDER;

export async function startClockOutReminder(workDayId: string, companyPin: string): Promise<void> {
  try {
    const now = Date.now();
    await AsyncStorage.setItem(CLOCK_IN_KEY, String(now));
    await cancelLocalNotification(id);
    await scheduleLocalNotification({
      id,
      message: t('notification:clock_out_reminder'),
      date: now + ((await readNumber(SHIFT_LENGTH_KEY)) ?? DEFAULT_SHIFT_LENGTH),
      data: { id, type: LinkMessageTypes.clockOutReminder, workDayId, companyPin },
    });
  } catch {
    // The clock-in counts without a reminder.
  }
}

/** `learn` is off when the work day is deleted: its length says nothing. The `end` may have been pressed hours ago. */
export async function endClockOutReminder(learn = true, end = Date.now()): Promise<void> {
  try {
    await cancelLocalNotification(id);
    if (!learn) return;
    const clockIn = await readNumber(CLOCK_IN_KEY);
    await AsyncStorage.removeItem(CLOCK_IN_KEY);
    if (clockIn === null) return;
    const elapsed = end - clockIn;
    if (elapsed < SHORTEST_LESSON || elapsed > LONG_DAY) return;
    const known = await readNumber(SHIFT_LENGTH_KEY);
    if (known === null || elapsed > known) await AsyncStorage.setItem(SHIFT_LENGTH_KEY, String(elapsed));
  } catch {
    // The clock-out counts all the same.
  }
}

async function readNumber(key: string): Promise<number | null> {
  const number = parseFloat((await AsyncStorage.getItem(key)) ?? '');
  return Number.isNaN(number) ? null : number;
}
