import { readSchedule } from './schedule';

test.each<[schedule: string, last: string, now: string, due: boolean]>([
  ['every 5 minutes', '2026-03-04T08:00:00Z', '2026-03-04T08:04:59Z', false],
  ['every 5 minutes', '2026-03-04T08:00:00Z', '2026-03-04T08:05:00Z', true],
  ['every 1 hour', '2026-03-04T08:00:00Z', '2026-03-04T09:00:00Z', true],
  // Half past two in Berlin is half past one in UTC in winter.
  ['30 2 * * *', '2026-03-04T01:00:00Z', '2026-03-04T01:30:10Z', true],
  ['30 2 * * *', '2026-03-04T01:30:10Z', '2026-03-04T01:30:50Z', false],
  ['30 2 * * *', '2026-03-04T01:30:10Z', '2026-03-05T01:00:00Z', false],
  ['30 2 * * *', '2026-03-01T00:00:00Z', '2026-03-04T12:00:00Z', true],
  ['*/15 8-9 * * 3', '2026-03-04T07:01:00Z', '2026-03-04T07:15:00Z', true],
  ['*/15 8-9 * * 2', '2026-03-04T07:01:00Z', '2026-03-04T07:15:00Z', false],
  ['0 0 1 3,4 *', '2026-02-28T22:00:00Z', '2026-02-28T23:00:00Z', true],
])('%s, last run %s, at %s: %s', (schedule, last, now, due) => {
  expect(readSchedule(schedule, 'Europe/Berlin')(Date.parse(last), Date.parse(now))).toBe(due);
});

test.each(['every 5 parsecs', '5 * * *', '61 * * * *', '5-1 * * * *', '*/0 * * * *', '0 0 1 * 1'])(
  '%s is refused',
  (text) => {
    expect(() => readSchedule(text, 'UTC')).toThrow(text);
  },
);
