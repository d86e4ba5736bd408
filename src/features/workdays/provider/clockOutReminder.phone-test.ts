import { renderHook } from '@testing-library/react-native';
import {
  cancelScheduledNotificationAsync,
  scheduleNotificationAsync,
  setNotificationChannelAsync,
} from 'expo-notifications';
import { HOUR_MS } from '@/domain/dates/dates';
import { buildDefaultWorkDay } from '@/domain/workDays/defaultWorkDay';
import type { TimerListener } from '../offline/watchers';
import { endClockOutReminder, startClockOutReminder } from './clockOutReminder';
import { useReminderOfClock } from './useReminderOfClock';

let tellTimer: TimerListener = () => {};
jest.mock('../offline/clockInCache', () => ({
  getClockInCache: () => ({
    listenToWorkDayTimer: (_pin: string, _id: string, listener: TimerListener) => void (tellTimer = listener),
  }),
}));
jest.mock('@/store/hooks', () => ({
  useAppSelector: (select: (state: object) => unknown) =>
    select({ company: { data: { pin: '123456' } }, activeUser: { data: { id: 'eve' } } }),
}));

jest.mock('expo-notifications', () => ({
  AndroidImportance: {},
  SchedulableTriggerInputTypes: { DATE: 'date' },
  scheduleNotificationAsync: jest.fn(),
  cancelScheduledNotificationAsync: jest.fn(),
  setNotificationChannelAsync: jest.fn(),
}));

test('the reminder waits on a channel that exists, until the clock-out takes it back', async () => {
  jest.useFakeTimers({ now: 0 });
  await startClockOutReminder('day', '123456', () => 'Clock out');
  expect(setNotificationChannelAsync).toHaveBeenCalledWith('local_notifications', expect.anything());
  expect(scheduleNotificationAsync).toHaveBeenCalledWith({
    identifier: '1',
    content: {
      body: 'Clock out',
      data: { id: '1', type: 'clock_out_reminder', workDayId: 'day', companyPin: '123456' },
    },
    trigger: { type: 'date', date: 8 * HOUR_MS, channelId: 'local_notifications' },
  });
  jest.mocked(cancelScheduledNotificationAsync).mockClear();
  await endClockOutReminder();
  expect(cancelScheduledNotificationAsync).toHaveBeenCalledWith('1');
});

test('the reminder ends with a clock that is stopped on another device', async () => {
  await renderHook(useReminderOfClock);
  await startClockOutReminder('day', '123456', () => 'Clock out');
  const cancel = jest.mocked(cancelScheduledNotificationAsync).mockClear();
  const running = buildDefaultWorkDay('123456', 'eve', '2024-03-05', 'eve');
  for (const [timer, cancelled] of [
    [running, 0],
    [null, 1],
  ] as const) {
    tellTimer(timer);
    await jest.advanceTimersByTimeAsync(0);
    expect(cancel).toHaveBeenCalledTimes(cancelled);
  }
});
