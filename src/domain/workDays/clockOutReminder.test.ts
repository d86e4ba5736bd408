import { vi } from 'vitest';
import { HOUR_MS, MINUTE_MS } from '../dates/dates';
import { type ClockOutReminder, makeClockOutReminder } from './clockOutReminder';

const CLOCK_IN = Date.UTC(2024, 2, 5, 13);

function setUp(stored: Record<string, string> = {}) {
  const values = new Map(Object.entries(stored));
  const scheduled = new Map<string, ClockOutReminder>();
  const reminder = makeClockOutReminder({
    storage: {
      getItem: async (key) => values.get(key) ?? null,
      setItem: async (key, value) => values.set(key, value),
      removeItem: async (key) => values.delete(key),
    },
    notifications: {
      cancel: async (id) => scheduled.delete(id),
      schedule: async (notification) => scheduled.set(notification.id, notification),
    },
  });
  return { values, scheduled, reminder };
}

beforeEach(() => void vi.useFakeTimers({ now: CLOCK_IN }));
afterEach(() => void vi.useRealTimers());

test.each([
  [undefined, 8],
  ['unreadable', 8],
  [String(9 * HOUR_MS), 9],
])('with the shift length %s the reminder fires after %i hours', async (length, hours) => {
  const { scheduled, reminder } = setUp(length ? { MAX_SHIFT_LENGTH: length } : {});
  await reminder.startClockOutReminder('w1', 'pin', (key) => key);
  expect([...scheduled.values()]).toEqual([
    {
      id: '1',
      message: 'notification:clock_out_reminder',
      date: CLOCK_IN + hours * HOUR_MS,
      allowWhileIdle: true,
      data: { id: '1', type: 'clock_out_reminder', workDayId: 'w1', companyPin: 'pin' },
    },
  ]);
});

test.each([
  [2 * HOUR_MS + 59 * MINUTE_MS, undefined, undefined],
  [3 * HOUR_MS, undefined, 3 * HOUR_MS],
  [9 * HOUR_MS, 8 * HOUR_MS, 9 * HOUR_MS],
  [7 * HOUR_MS, 8 * HOUR_MS, 8 * HOUR_MS],
  [12 * HOUR_MS + MINUTE_MS, undefined, undefined],
])('a shift of %i ms, with %s known, leaves %s', async (elapsed, known, learned) => {
  const { values, scheduled, reminder } = setUp(known ? { MAX_SHIFT_LENGTH: String(known) } : {});
  await reminder.startClockOutReminder('w1', 'pin', (key) => key);
  vi.setSystemTime(CLOCK_IN + elapsed);
  await reminder.endClockOutReminder();
  expect(values).toEqual(new Map(learned ? [['MAX_SHIFT_LENGTH', String(learned)]] : []));
  expect(scheduled.size).toBe(0);
});

test('a deleted work day teaches nothing, and a failing device stops no clock event', async () => {
  const { values, reminder } = setUp({ SAVE_CLOCK_IN_TIME: String(CLOCK_IN - 9 * HOUR_MS) });
  await reminder.endClockOutReminder(false);
  expect([...values.keys()]).toEqual(['SAVE_CLOCK_IN_TIME']);

  const fail = async () => Promise.reject(new Error('disk full'));
  const broken = makeClockOutReminder({
    storage: { getItem: fail, setItem: fail, removeItem: fail },
    notifications: { cancel: fail, schedule: fail },
  });
  await expect(broken.startClockOutReminder('w1', 'pin', (key) => key)).resolves.toBeUndefined();
  await expect(broken.endClockOutReminder()).resolves.toBeUndefined();
});
