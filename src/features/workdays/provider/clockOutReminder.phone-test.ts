import {
  cancelScheduledNotificationAsync,
  scheduleNotificationAsync,
  setNotificationChannelAsync,
} from 'expo-notifications';
import { HOUR_MS } from '@/domain/dates/dates';
import { endClockOutReminder, startClockOutReminder } from './clockOutReminder';

jest.mock('expo-notifications', () => ({
  AndroidImportance: {},
  SchedulableTriggerInputTypes: { DATE: 'date' },
  scheduleNotificationAsync: jest.fn(),
  cancelScheduledNotificationAsync: jest.fn(),
  setNotificationChannelAsync: jest.fn(),
}));

test('the reminder waits on a channel that exists, until the clock-out takes it back', async () => {
  jest.useFakeTimers({ now: 0 });
  await startClockOutReminder('day', '123456');
  expect(setNotificationChannelAsync).toHaveBeenCalledWith('local_notifications', expect.anything());
  expect(scheduleNotificationAsync).toHaveBeenCalledWith({
    identifier: '1',
    content: {
      body: expect.any(String),
      data: { id: '1', type: 'clock_out_reminder', workDayId: 'day', companyPin: '123456' },
    },
    trigger: { type: 'date', date: 8 * HOUR_MS, channelId: 'local_notifications' },
  });
  jest.mocked(cancelScheduledNotificationAsync).mockClear();
  await endClockOutReminder();
  expect(cancelScheduledNotificationAsync).toHaveBeenCalledWith('1');
});
