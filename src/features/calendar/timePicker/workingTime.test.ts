/*
 * Checks how a time is chosen, read into clock hours and minutes, changed and composed back into
 * an instant with an offset. The device zone is fixed to New York, whose clocks change on
 * 2024-03-10 and 2024-11-03, so that both device times and times from other offsets are covered.
 */
import { afterEach, beforeEach, vi } from 'vitest';
import { toTimeText } from '@/domain/dates/dates';
import { composeTime, followDate, getStartingTime, moveToDay, readTime } from './workingTime';

beforeEach(() => void vi.stubEnv('TZ', 'America/New_York'));
afterEach(() => void vi.unstubAllEnvs());

// With `anyDay`, 10 March is two days too early: it lacks an hour, so the time moves to 12 March.
test.each([
  [{ date: '2020-01-01 22:30', isStartTime: true }, '2020-01-01T22:30:00-05:00'],
  [{ initialDate: '2024-03-10', isStartTime: true }, '2024-03-10T07:00:00-04:00'],
  [{ date: '', initialDate: '2024-03-05' }, '2024-03-05T15:00:00-05:00'],
  [{ initialDate: '2024-03-05T09:10:00+01:00', startMinsAhead: 30 }, '2024-03-05T09:40:00+01:00'],
  [{ date: '2024-03-10T08:00:00-04:00', anyDay: true }, '2024-03-12T08:00:00-04:00'],
  [{ date: '2024-03-05T08:00:00-05:00', anyDay: true }, '2024-03-05T08:00:00-05:00'],
])('%o starts at %s', (start, time) => {
  expect(toTimeText(composeTime(readTime(getStartingTime(start))))).toBe(time);
});

// For 6:30 on 3 November, the old offset -04:00 gives 10:30 UTC; the device is at -05:00 by then,
// so an hour is added.
test.each([
  ['keeps the seconds', '2024-03-05T07:02:41-05:00', 9, '2024-03-05T09:30:41-05:00'],
  ['takes 24 for the next day', '2024-03-05T07:00:00-05:00', 24, '2024-03-06T00:30:00-05:00'],
  ['stays in the zone of a shift elsewhere', '2024-03-05T07:00:00+09:00', 9, '2024-03-05T09:30:00+09:00'],
  ['follows clocks that are put back', '2024-11-03T00:10:00-04:00', 6, '2024-11-03T06:30:00-05:00'],
  ['stays in the second of a repeated hour', '2024-11-03T01:10:00-05:00', 1, '2024-11-03T01:30:00-05:00'],
])('a picked time %s', (_, date, hours, time) => {
  expect(toTimeText(composeTime({ ...readTime(date), hours, minutes: 30 }))).toBe(time);
});

test.each([
  ['2024-03-05T07:02:41-05:00', '2024-03-12T07:02:00-04:00'],
  ['2024-03-05T07:02:41+09:00', '2024-03-12T07:02:00+09:00'],
])('%s on another day is %s', (date, time) => {
  expect(toTimeText(composeTime(moveToDay(readTime(date), '2024-03-12')))).toBe(time);
});

// Hour 24 composes to midnight of 6 March. Reading that back would give hour 0, so `toBe` demands
// the same object.
test('the confirmed time resets nothing when it comes back, another one does', () => {
  const time = { ...readTime('2024-03-05 07:00'), hours: 24 };
  expect(followDate(time, composeTime(time))).toBe(time);
  expect(followDate(time, '2024-03-05 08:15')).toMatchObject({ hours: 8, minutes: 15 });
});
