import { HOUR_MS } from '@/domain/dates/dates';
import { findClockOutDoubt, findDoubt } from './findDoubt';

const at = (hours: number) => new Date(Date.UTC(2024, 2, 5, 8) + hours * HOUR_MS).toISOString();

/** From 8:00 on. */
test.each([
  { of: 'an ordinary day', hours: 8.5, end: 9 },
  { of: 'a class from 9 to 10, in the evening by mistake', hours: 13, end: 13, entry: /has 13 hours/ },
  { of: 'a long night', hours: 12.5, end: 13, entry: /has 12.5 hours/ },
  {
    of: 'the last visit of an evening, found early the next morning',
    hours: 14,
    end: 14,
    clockOut: /14h since/,
    entry: /14/,
  },
  { of: 'a clock-in by mistake', hours: 0, end: 1 / 60, entry: /no hours/ },
  { of: 'a break over the whole shift', hours: 0, end: 4, clockOut: /0m since/, entry: /no hours/ },
  {
    of: 'a clock found the next morning',
    hours: 22.5,
    end: 23,
    clockOut: /22h 30m since Tuesday, 8:00am/,
    entry: /22.5/,
  },
  { of: 'a break found the next morning', hours: 4, end: 23, clockOut: /since Tuesday/ },
  { of: 'a clock found two days later', hours: 46, end: 46, clockOut: /since Tuesday/, entry: /until Thursday/ },
])('the hours of $of: $hours', ({ hours, end, clockOut, entry }) => {
  const duration = hours * HOUR_MS;
  const pressed = { timerStart: at(0), time: Date.parse(at(end)), duration };
  for (const [doubt, text] of [
    [findClockOutDoubt({ ...pressed, canEdit: true }), clockOut],
    [findDoubt({ duration, startTime: at(0), endTime: at(end) }), entry],
  ] as const)
    expect(doubt).toEqual(text && expect.stringMatching(text));
});

test('hours without clock times are in doubt, too, when nobody works so long', () => {
  expect([0, 12, 46].map((hours) => findDoubt({ duration: hours * HOUR_MS }))).toEqual([
    expect.stringMatching(/no hours/),
    undefined,
    expect.stringMatching(/has 46 hours/),
  ]);
});

test.each([
  ['30', undefined],
  // She has worked on since noon.
  ['300', 'Clocked out, with 5h of breaks. Is that right?'],
])('whoever clocks out after %s minutes of break is asked: %s', (lunchTime, doubt) => {
  const pressed = { timerStart: at(0), time: Date.parse(at(9)), duration: 4 * HOUR_MS, lunchTime, canEdit: true };
  expect(findClockOutDoubt(pressed)).toBe(doubt);
});

test('who may not correct a forgotten clock hears who can', () => {
  const pressed = { timerStart: at(0), time: Date.parse(at(23)), duration: 23 * HOUR_MS };
  expect(findClockOutDoubt({ ...pressed, canEdit: false })).toMatch(/an admin can correct it/);
});
