import { onTestFinished, vi } from 'vitest';
import { parseTime, toTimeText } from './dates';
import {
  dateRangeUncontained,
  findDatesOverlap,
  findTimeOverlap,
  momentOfSpan,
  subtractDateRanges,
  type TimeSpan,
} from './timeSpans';

const at = (clock: string, day = '05') => `2024-03-${day}T${clock}:00-05:00`;
const clocks = (spans: { start: string; end: string }[]) =>
  spans.map(({ start, end }) => `${start.slice(11, 16)}-${end.slice(11, 16)}`);

test('spans that only touch do not overlap, and an overlap has whole minutes', () => {
  expect(findDatesOverlap(at('09:00'), at('12:00'), at('12:00'), at('13:00'))).toBeNull();
  const [start, end] = ['2024-03-05T09:00:40-05:00', at('17:00')];
  const overlap = findDatesOverlap(start, end, '2024-03-05T12:00:30-05:00', '2024-03-05T12:30:50-05:00');
  expect(overlap).toMatchObject({ start: at('12:00'), end: at('12:30') });
});

test.each([
  [[['10:00', '12:00']], ['08:00-10:00', '12:00-16:00']],
  [
    [
      ['06:00', '09:00'],
      ['15:00', '18:00'],
    ],
    ['09:00-15:00'],
  ],
  [
    [
      ['16:00', '17:00'],
      ['07:00', '08:00'],
    ],
    ['08:00-16:00'],
  ],
  [
    [
      ['09:00', '10:00'],
      ['11:00', '12:00'],
      ['07:00', '13:00'],
    ],
    ['13:00-16:00'],
  ],
  [[['08:00', '16:00']], []],
])('08:00 to 16:00 without %j leaves %j', (removals, left) => {
  const removed = removals.map(([startTime = '', endTime = '']) => ({
    startTime: at(startTime),
    endTime: at(endTime),
  }));
  const pieces = subtractDateRanges({ start: at('08:00'), end: at('16:00') }, removed);
  expect(clocks(pieces.map(({ start, end }) => ({ start: toTimeText(start), end: toTimeText(end) })))).toEqual(left);
});

test.each([
  ['a night window in a night shift', at('20:00'), at('04:00', '06'), [22, 0, 6, 0], '22:00-04:00'],
  ['one occurrence of a window only', at('04:00'), at('23:00'), [22, 0, 6, 0], '22:00-23:00'],
  ['the night before, where that of the day only touches', at('04:00'), at('22:00'), [22, 0, 6, 0], '04:00-06:00'],
  ['a window of a whole day', at('07:00'), at('16:00'), [8, 0, 8, 0], '08:00-16:00'],
] as const)('%s', (_, start, end, [startHour, startMinute, endHour, endMinute], clock) => {
  const overlap = findTimeOverlap(start, end, startHour, startMinute, endHour, endMinute);
  expect(overlap && clocks([overlap])).toEqual([clock]);
});

test('a window that ends when the span starts has nothing in common with it', () => {
  expect(findTimeOverlap(at('08:00'), at('16:00'), 6, 0, 8, 0)).toBeNull();
});

test('a span is uncontained when it reaches beyond the other on either side', () => {
  const day = { startTime: at('08:00'), endTime: at('16:00') };
  expect(dateRangeUncontained(day, day)).toBe(false);
  expect(dateRangeUncontained({ ...day, endTime: at('16:01') }, day)).toBe(true);
  expect(dateRangeUncontained({ ...day, startTime: at('07:59') }, day)).toBe(true);
  expect(dateRangeUncontained({ startTime: at('07:00'), endTime: null }, day)).toBe(false);
});

test.each([
  ['Europe/Berlin', '2026-10-25T02:50:00+02:00', '2026-10-25T02:10:00+01:00'],
  ['Europe/Berlin', '2026-03-29T01:50:00+01:00', '2026-03-29T03:10:00+02:00'],
  ['Asia/Tokyo', '2026-03-29T01:50:00+01:00', '2026-03-29T03:10:00+02:00'],
])('on a device in %s, a night in Berlin has %s before its clocks change and %s after it', (zone, before, after) => {
  vi.stubEnv('TZ', zone);
  onTestFinished(() => void vi.unstubAllEnvs());
  const span = { start: parseTime(before), end: parseTime(after) } as TimeSpan;
  const read = (text: string) => toTimeText(momentOfSpan(span, Date.parse(text)));
  expect([before, after].map(read)).toEqual([before, after]);
});
