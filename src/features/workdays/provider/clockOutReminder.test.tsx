import AsyncStorage from '@react-native-async-storage/async-storage';
import { vi } from 'vitest';
import { HOUR_MS, MINUTE_MS } from '@/domain/dates/dates';
import { cancelLocalNotification, scheduleLocalNotification } from '@/services/device/localNotifications';
import { endClockOutReminder, startClockOutReminder } from './clockOutReminder';

const scheduled = new Map<string, object>();
vi.mock('@/services/device/localNotifications', () => ({
  cancelLocalNotification: vi.fn(async (id: string) => scheduled.delete(id)),
  scheduleLocalNotification: vi.fn(async (notice: { id: string }) => scheduled.set(notice.id, notice)),
}));

const CLOCK_IN = Date.UTC(2024, 2, 5, 13);
const LENGTH = 'MAX_SHIFT_LENGTH';

beforeEach(async () => {
  vi.useFakeTimers({ now: CLOCK_IN });
  await AsyncStorage.clear();
  scheduled.clear();
});
afterEach(() => void vi.useRealTimers());

test.each([
  ['', 8],
  ['unreadable', 8],
  [String(9 * HOUR_MS), 9],
])('with the shift length "%s" the reminder fires after %i hours', async (length, hours) => {
  await AsyncStorage.setItem(LENGTH, length);
  await startClockOutReminder('w1', 'pin');
  expect([...scheduled.values()]).toEqual([
    {
      id: '1',
      message: expect.any(String),
      date: CLOCK_IN + hours * HOUR_MS,
      data: { id: '1', type: 'clock_out_reminder', workDayId: 'w1', companyPin: 'pin' },
    },
  ]);
});

test.each([
  [2 * HOUR_MS + 59 * MINUTE_MS, undefined, null],
  [3 * HOUR_MS, undefined, 3 * HOUR_MS],
  [9 * HOUR_MS, 8 * HOUR_MS, 9 * HOUR_MS],
  [7 * HOUR_MS, 8 * HOUR_MS, 8 * HOUR_MS],
  [12 * HOUR_MS + MINUTE_MS, undefined, null],
])('a shift of %i ms, with %s known, leaves %s', async (elapsed, known, learned) => {
  if (known) await AsyncStorage.setItem(LENGTH, String(known));
  await startClockOutReminder('w1', 'pin');
  // Her break was asked for, and entered an hour later.
  vi.setSystemTime(CLOCK_IN + elapsed + HOUR_MS);
  await endClockOutReminder(true, CLOCK_IN + elapsed);
  expect(await AsyncStorage.getItem(LENGTH)).toBe(learned && String(learned));
  expect(await AsyncStorage.getItem('SAVE_CLOCK_IN_TIME')).toBeNull();
  expect(scheduled.size).toBe(0);
});

test('a deleted work day teaches nothing, and a failing device stops no clock event', async () => {
  await AsyncStorage.setItem('SAVE_CLOCK_IN_TIME', String(CLOCK_IN - 9 * HOUR_MS));
  await endClockOutReminder(false);
  expect(await AsyncStorage.getAllKeys()).toEqual(['SAVE_CLOCK_IN_TIME']);

  vi.mocked(scheduleLocalNotification).mockRejectedValueOnce(new Error('refused'));
  vi.mocked(cancelLocalNotification).mockRejectedValueOnce(new Error('refused'));
  await expect(endClockOutReminder()).resolves.toBeUndefined();
  await expect(startClockOutReminder('w1', 'pin')).resolves.toBeUndefined();
});
