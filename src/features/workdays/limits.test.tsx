/*
 * Checks to the exact minute where judgements about hours change. Small builders make presses,
 * typed hours, clock-outs and records, counted in minutes from one fixed START, and the rows of a
 * table feed them to the replay, the doubt checks or the editor's time functions. A row names the
 * first minute with the new outcome, and the shared test body tries that minute and the one before
 * it. Two cases that do not fit this pattern follow the table: one expects no doubt at all, the
 * other needs a faked clock and an alert.
 */
import { onTestFinished, vi } from 'vitest';
import { HOUR_MS, instantOf, MINUTE_MS, parseTime } from '@/domain/dates/dates';
import type { ClockEventName, WorkDay } from '@/domain/records/workDay';
import { confirmFutureWorkDaySubmit, findLongShifts } from '@/domain/workDays/confirmations';
import { type FixedHours, type LogEntry, replay } from '@/domain/workDays/replay';
import { withinDay, withTime } from './editor/editTimes';
import { findClockOutDoubt, findDoubt } from './provider/findDoubt';

// From which minute on each of the numbers that decide about hours changes an outcome.

const START = Date.UTC(2024, 2, 5, 8);
/**
 * Minutes may be negative or run past a day: at(0) is 08:00 UTC on 5 March, at(-60) is 07:00 and
 * at(24 * 60) is 08:00 on 6 March.
 */
const at = (minutes: number) => new Date(START + minutes * MINUTE_MS).toISOString();
const record: WorkDay = { id: 'day', employeeID: 'ann', date: '2024-03-05', queryDate: '2024-03-05', duration: 0 };

/**
 * An entry's three times are one instant, so no row depends on a gap between them. With isOwn
 * false, the press stands for one made by the office.
 */
const press = (clock: string, event: ClockEventName, minute: number, isOwn = true): LogEntry => {
  const time = START + minute * MINUTE_MS;
  return { event, clock, at: time, time, begin: time, isOwn };
};
/**
 * typedAt decides whether the clock still ran when the hours were typed: 200 lies after the end of
 * clocked(100), while 9 * 60 falls inside clocked(20 * 60).
 */
const typed = (from: number, to: number, typedAt: number): FixedHours => ({
  clock: 'office',
  start: START + from * MINUTE_MS,
  end: START + to * MINUTE_MS,
  typedAt: START + typedAt * MINUTE_MS,
});
/** How long each clock counts; nothing for one that runs. */
const lengths = (log: LogEntry[], fixed: FixedHours[] = []) =>
  replay(log, fixed).map(({ start, end }) => end && (end - start) / MINUTE_MS);
const clocked = (minutes: number) => [press('phone', 'startingTimer', 0), press('phone', 'endingTimer', minutes)];

/**
 * Duration is separate from the minute of the clock-out, so that a row can test one without the
 * other: clockOut(5, 0) ends after five minutes with no hours counted.
 */
const clockOut = (minutes: number, duration = minutes, lunchTime = '0') =>
  findClockOutDoubt({
    timerStart: at(0),
    time: START + minutes * MINUTE_MS,
    duration: duration * MINUTE_MS,
    lunchTime,
    canEdit: true,
  });
/**
 * The confirmed length equals the duration, so the confirmation fits the hours as they stand. What
 * varies is who gave it: 'ann' is the record's own employee, 'boss' is not.
 */
const foundRight = (minutes: number, employeeId: string): WorkDay => {
  const duration = minutes * MINUTE_MS;
  const editHistory = [{ employeeId, timestamp: START + duration, deviceInfo: null, confirmed: duration }];
  return { ...record, timerStart: at(0), duration, editHistory };
};
/**
 * The start stays at 08:00 on 5 March. With an end of 10:00 on the 6th, picking 09:00 moves it by
 * 60 minutes and the day stays; 08:59 moves it by 61, and the result must lie before 08:00 on the
 * 6th.
 */
const pickEnd = (end: string, picked: string) =>
  withTime(
    { ...record, timerStart: at(0), startTime: at(0), endTime: end },
    { field: 'endTime', time: parseTime(picked)! },
  );

// The number is the first minute at which tell gives something truthy. A limit written with + 1
// therefore still allows the round value: 13 hours pass, 13 hours and one minute do not.
test.each<[what: string, minute: number, tell: (minutes: number) => unknown]>([
  [
    'a clock with which she went on so late is no longer that which the office sees, and ends',
    16 * 60 + 1,
    (minutes) =>
      lengths([
        press('phone', 'startingTimer', 0),
        press('tablet', 'startingTimer', minutes),
        press('phone', 'endingTimer', 20 * 60, false),
      ])[1] === undefined,
  ],
  [
    'after so long a rest, the office that still shows the morning does not end the clock of the afternoon',
    2 * 60 + 1,
    (minutes) =>
      lengths([
        ...clocked(4 * 60),
        press('tablet', 'startingTimer', 4 * 60 + minutes),
        press('phone', 'endingTimer', 9 * 60, false),
      ])[1] === undefined,
  ],
  [
    'a forgotten clock counts no longer',
    24 * 60 + 1,
    (minutes) => lengths([press('phone', 'startingTimer', 0), press('next', 'startingTimer', minutes)])[0] !== minutes,
  ],
  [
    'a clock-out so long after a clock-in on another device was not pressed before it',
    10,
    (minutes) =>
      lengths([
        press('phone', 'startingTimer', 0),
        press('tablet', 'startingTimer', 60),
        press('phone', 'endingTimer', 60 + minutes),
      ])[1] !== undefined,
  ],
  [
    'typed hours stand for all of a clock that has ended when they are so much of its 100 minutes',
    75,
    (minutes) => lengths(clocked(100), [typed(0, minutes, 200)]).length === 0,
  ],
  [
    'so much of a clock before hours that were typed while it ran was not corrected by them',
    60,
    (minutes) => lengths(clocked(1000), [typed(minutes, minutes + 400, minutes + 400)])[0] === minutes,
  ],
  [
    'so much of the nine hours that a forgotten clock had was typed for all of it',
    3 * 60,
    (minutes) => lengths(clocked(20 * 60), [typed(0, minutes, 9 * 60)]).length === 0,
  ],
  [
    'typed hours that reach so far into a forgotten clock are not just those before it',
    16,
    (minutes) => lengths(clocked(33 * 60), [typed(-60, minutes, 17 * 60)]).length === 0,
  ],
  ['typed hours are in doubt', 12 * 60 + 1, (minutes) => findDoubt({ duration: minutes * MINUTE_MS })],
  ['a clock-out is in doubt', 13 * 60 + 1, (minutes) => clockOut(minutes)],
  [
    'a payment of clocked hours is in doubt',
    13 * 60 + 1,
    (minutes) => findLongShifts((key) => key, [{ ...record, timerStart: at(0), duration: minutes * MINUTE_MS }]),
  ],
  [
    'a payment of clocked hours that only their own worker has found right is in doubt',
    16 * 60 + 1,
    (minutes) => findLongShifts((key) => key, [foundRight(minutes, 'ann')]),
  ],
  ['a clock-out without hours was no mistaken clock-in', 5, (minutes) => clockOut(minutes, 0)],
  ['a break is in doubt', 3 * 60 + 1, (minutes) => clockOut(8 * 60, 60, String(minutes))],
  [
    'a clock that was found so long after the hour of its start has an end of that day',
    4 * 60,
    (minutes) => withinDay({ ...record, startTime: at(0), endTime: at(24 * 60 + minutes) }).endTime,
  ],
  [
    'a start that is picked for a night belongs to the day that the form shows',
    6 * 60 + 1,
    (minutes) => {
      const night = { ...record, startTime: at(12 * 60), endTime: at(22 * 60) };
      // For 361 minutes this is 02:01 UTC on 5 March, which must come back unchanged. For 360 it
      // is 02:00, which must come back as another instant.
      const picked = parseTime(at(minutes - 12 * 60))!;
      return instantOf(withTime(night, { field: 'startTime', time: picked }).startTime) === picked.ms;
    },
  ],
  [
    'the end of a forgotten clock that is moved by so much is meant for the day before',
    61,
    (minutes) => instantOf(pickEnd(at(26 * 60), at(26 * 60 - minutes)).endTime) < START + 24 * HOUR_MS,
  ],
  [
    'an end so long after the hour of the start is meant for the day before',
    30,
    (minutes) => instantOf(pickEnd(at(26 * 60), at(24 * 60 + minutes)).endTime) < START + 24 * HOUR_MS,
  ],
])('%s: from %i minutes on', (_, minute, tell) => {
  // Boolean levels the different answers of the rows, such as doubts, texts and times. Testing
  // both neighbours makes a limit fail when it shifts by a single minute in either direction.
  expect([minute - 1, minute].map((minutes) => Boolean(tell(minutes)))).toEqual([false, true]);
});

test('a payment of hours that the office has found right is in no doubt, however long they are', () => {
  // 25 hours exceed both the 13 and the 16 hours of the table, so the confirmation by someone else
  // must be what removes the doubt.
  expect(findLongShifts((key) => key, [foundRight(25 * 60, 'boss')])).toBe('');
});

test('hours that end more than two hours from now are asked about', async () => {
  // With the clock set to START, at(120) is exactly two hours from now.
  vi.useFakeTimers({ now: START });
  // Registered before the first expectation, so the real clock also returns when one fails.
  onTestFinished(() => void vi.useRealTimers());
  // Presses the last button at once, so that the awaited call gets its answer.
  const alert = vi.fn((_title, _text, buttons) => buttons.at(-1).onPress());
  const enter = (minutes: number) =>
    confirmFutureWorkDaySubmit(alert, (key) => key, { ...record, endTime: at(minutes) });
  // The allowed case has to come first: the mock keeps its calls, and the single call expected at
  // the end must stem from 121.
  await enter(120);
  expect(alert).not.toHaveBeenCalled();
  await enter(121);
  expect(alert).toHaveBeenCalledTimes(1);
});
