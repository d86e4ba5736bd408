import type { ActiveTask } from '../records/task';
import type { WorkDay } from '../records/workDay';
import { getMomentTime } from './clockTime';
import { buildEndedTaskWorkDayUpdate } from './taskRuns';
import { formatWorkDay, type WorkDayEventFlags, type WorkDayFormatOptions, type WorkDayInput } from './formatWorkDay';

const at = (clock: string) => `2024-03-05T${clock}-05:00`;
const DETAIL: WorkDayFormatOptions = { timeFormatOption: 'DETAIL' };
const SIMPLE: WorkDayFormatOptions = { timeFormatOption: 'SIMPLE' };
const newDay: WorkDay = { id: 'w1', employeeID: '', date: '2024-03-05', queryDate: '2024-03-05', duration: 0 };
const picked: ActiveTask = { id: 'paint', duration: 0, timerStart: null, startTime: at('06:00:00') };

function save(
  record: WorkDay,
  options: WorkDayFormatOptions,
  event: WorkDayEventFlags = {},
  input: Partial<WorkDayInput> = {},
): WorkDay {
  const now = { testingCurrentTime: at('20:00:00') };
  return formatWorkDay(record, { employeeId: 'e1', submittedBy: 'boss', ...input }, options, { ...now, ...event });
}

/** Clocks through a day; every event stands at its time. */
function clock(options: WorkDayFormatOptions, ...events: [keyof WorkDayEventFlags, string][]): WorkDay {
  return events.reduce(
    (workDay, [event, time]) => save(workDay, options, { [event]: true, testingCurrentTime: at(time) }),
    newDay,
  );
}

test('a clocked day with listed breaks', () => {
  const options = { ...DETAIL, showBreakTimes: true };
  const running = clock(options, ['startingTimer', '09:00:40'], ['startingLunch', '12:00:10']);
  expect(running).toMatchObject({
    startDate: at('09:00:00'),
    timerStart: at('09:00:00'),
    endTime: null,
    lunchTime: null,
    paid: null,
    lunchStartDate: at('12:00:00'),
    breaks: [{ startTime: at('12:00:00') }],
  });

  // A break that is still running ends with the day.
  const events = [
    ['endingLunch', '12:30:00'],
    ['startingLunch', '16:45:00'],
    ['endingTimer', '17:00:00'],
  ] as const;
  const stopped = events.reduce(
    (workDay, [event, time]) => save(workDay, options, { [event]: true, testingCurrentTime: at(time) }),
    running,
  );
  expect(stopped).toMatchObject({
    employeeID: 'e1',
    submittedBy: 'boss',
    updatedAt: Date.parse(at('17:00:00')),
    startTime: at('09:00:00'),
    endTime: at('17:00:00'),
    timerEnd: at('17:00:00'),
    lunchTime: '45',
    duration: 26_100_000,
  });
  expect(stopped.breaks?.map(({ duration }) => duration)).toEqual([1_800_000, 900_000]);
  // The database refuses undefined, so what is over must be gone.
  expect(stopped).not.toHaveProperty('startDate');
  expect(stopped).not.toHaveProperty('lunchStartDate');
});

test('breaks kept as minutes add up', () => {
  const workDay = clock(
    DETAIL,
    ['startingTimer', '08:00:00'],
    ['startingLunch', '10:00:00'],
    ['endingLunch', '10:20:00'],
    ['startingLunch', '13:00:00'],
    ['endingLunch', '13:25:00'],
    ['endingTimer', '16:00:00'],
  );
  expect(workDay).toMatchObject({ lunchTime: '45', breaks: null, duration: 26_100_000 });
});

test('of a break before the earliest start only what lies in the shift counts', () => {
  const options = { ...DETAIL, minimumStartTime: { hours: 8, minutes: 0 } };
  const back = clock(
    options,
    ['startingTimer', '07:30:00'],
    ['startingLunch', '07:45:00'],
    ['endingLunch', '08:15:00'],
  );
  expect(save(back, options, { endingTimer: true, testingCurrentTime: at('16:00:00') }).duration).toBe(27_900_000);
});

test('a break counts also when the company begins to list breaks after it', () => {
  const options = { ...DETAIL, showBreakTimes: true };
  const back = clock(DETAIL, ['startingTimer', '08:00:00'], ['startingLunch', '10:00:00'], ['endingLunch', '10:30:00']);
  const onBreak = save(back, options, { startingLunch: true, testingCurrentTime: at('13:00:00') });
  const stopped = save(onBreak, options, { endingTimer: true, testingCurrentTime: at('13:15:00') });
  const hours = { lunchTime: '45', duration: 16_200_000 };
  expect(stopped).toMatchObject(hours);
  expect(save({ ...stopped, breaks: [] }, options)).toMatchObject(hours);
});

test('a break entered by hand while one runs leaves that one to be ended', () => {
  const options = { ...DETAIL, showBreakTimes: true };
  const onBreak = clock(options, ['startingTimer', '08:00:00'], ['startingLunch', '12:00:00']);
  const entered = { startTime: at('10:00:00'), endTime: at('10:15:00'), duration: 900_000 };
  const edited = { ...onBreak, breaks: [...(onBreak.breaks ?? []), entered] };
  const back = save(edited, options, { endingLunch: true, testingCurrentTime: at('12:30:00') });
  expect(back.breaks).toMatchObject([{ endTime: at('12:30:00'), duration: 1_800_000 }, entered]);
});

test.each([
  ['08:53:00', '17:07:00', {}, at('09:00:00'), at('17:00:00')],
  ['08:07:00', '17:08:00', {}, at('08:00:00'), at('17:15:00')],
  // The minimum holds for the start alone, and is itself rounded.
  ['06:40:00', '07:50:00', { minimumStartTime: { hours: 8, minutes: 7 } }, at('08:00:00'), at('07:45:00')],
])('quarter hours: %s to %s', (start, end, rules, startTime, endTime) => {
  const options = { ...DETAIL, quarterHourRounding: true, ...rules };
  const workDay = clock(options, ['startingTimer', start], ['endingTimer', end]);
  expect(workDay).toMatchObject({ startTime, timerStart: startTime, endTime });
  expect(workDay.duration).toBe(Math.max(0, Date.parse(endTime) - Date.parse(startTime)));
});

test('an edit goes by the clock of the place where the work was done', () => {
  const stored = { ...newDay, startTime: '2024-03-05T07:30:00+09:00', endTime: '2024-03-05T17:00:00+09:00' };
  const edited = save({ ...stored, lunchTime: ' 30 ' }, { ...DETAIL, minimumStartTime: { hours: 8, minutes: 0 } });
  expect(edited).toMatchObject({ startTime: '2024-03-05T08:00:00+09:00', lunchTime: '30', duration: 30_600_000 });
  expect(save({ ...stored, lunchTime: 'abc' }, DETAIL)).toMatchObject({ lunchTime: '0', duration: 34_200_000 });
  // A time in UTC names no place; the device's clock counts.
  const instant = '2024-03-05T09:10:00.000Z';
  expect(getMomentTime(instant)).toEqual(getMomentTime(new Date(instant)));
});

test('clock rules hold for presses and for times that an edit changes, not for those that stand', () => {
  const later = { ...DETAIL, minimumStartTime: { hours: 8, minutes: 0 }, quarterHourRounding: true };
  const running = clock(DETAIL, ['startingTimer', '06:05:00']);
  const onBreak = save(running, later, { startingLunch: true, testingCurrentTime: at('10:00:00') });
  const stopped = save(onBreak, later, { endingTimer: true, testingCurrentTime: at('14:08:00') });
  expect(stopped).toMatchObject({ startTime: at('06:05:00'), endTime: at('14:15:00') });

  const opened = { ...newDay, startTime: at('06:05:00'), endTime: at('14:05:00') };
  expect(save({ ...opened, jobId: 'roof' }, later, {}, { opened }).duration).toBe(28_800_000);
  const nextDay = { startTime: 'Wed Mar 06 2024 06:05:00 GMT-0500', endTime: 'Wed Mar 06 2024 14:05:00 GMT-0500' };
  const moved = save({ ...opened, ...nextDay, date: '2024-03-06' }, later, {}, { opened });
  expect(moved).toMatchObject({ startTime: '2024-03-06T06:05:00-05:00', duration: 28_800_000 });
  const corrected = save({ ...opened, startTime: at('06:10:00') }, later, {}, { opened });
  expect(corrected).toMatchObject({ startTime: at('08:00:00'), endTime: at('14:05:00') });
});

test('a night that rounding starts at midnight is not cut by the earliest start of the morning', () => {
  const options = { ...DETAIL, quarterHourRounding: true, minimumStartTime: { hours: 8, minutes: 0 } };
  const running = clock(options, ['startingTimer', '23:55:00']);
  expect(running).toMatchObject({ date: '2024-03-06', queryDate: '2024-03-06' });
  const stopped = save(running, options, { endingTimer: true, testingCurrentTime: '2024-03-06T06:00:00-05:00' });
  const filed = { queryDate: '2024-03-06', startTime: '2024-03-06T00:00:00-05:00', duration: 6 * 3_600_000 };
  expect(stopped).toMatchObject(filed);
  // A day that has hours already keeps them when it is clocked into again.
  const again = save(
    { ...newDay, duration: 7_200_000 },
    { ...SIMPLE, quarterHourRounding: true },
    {
      startingTimer: true,
      testingCurrentTime: at('23:55:00'),
    },
  );
  expect(again).toMatchObject({ queryDate: '2024-03-05', startDate: '2024-03-06T00:00:00-05:00' });
});

test('a break that ends before it starts adds no hours', () => {
  const breaks = [{ startTime: at('12:00:00'), endTime: at('11:00:00') }];
  const edited = save({ ...newDay, startTime: at('08:00:00'), endTime: at('16:00:00'), breaks }, DETAIL);
  expect(edited).toMatchObject({ duration: 28_800_000, lunchTime: '0' });
});

test('hours without times: entered ones, and the runs added to them', () => {
  const entered = save({ ...newDay, lunchTime: '10' }, SIMPLE, {}, { hours: '7', minutes: '45' });
  expect(entered).toMatchObject({ duration: 27_900_000, startTime: null, endTime: null, lunchTime: null });
  expect(save(newDay, SIMPLE, {}, { hours: '7.5', minutes: '' }).duration).toBe(27_000_000);
  expect(save(newDay, SIMPLE, {}, { hours: '2', minutes: '-30' }).duration).toBe(5_400_000);
  const tasks = [{ id: 't', taskId: 'roof', duration: 27_900_000, startTime: '', endTime: '' }];
  expect(save({ ...entered, tasks }, SIMPLE, {}, { hours: '0', minutes: '0' })).toMatchObject({
    duration: 0,
    tasks: null,
  });
  expect(save(newDay, SIMPLE, {}, { hours: '1', minutes: 'abc' }).duration).toBe(3_600_000);

  const again = save({ ...newDay, duration: 7_200_000 }, SIMPLE, {
    startingTimer: true,
    testingCurrentTime: at('13:00:00'),
  });
  expect(save(again, SIMPLE, { endingTimer: true, testingCurrentTime: at('14:30:00') }).duration).toBe(12_600_000);
});

test('a shift with clock times keeps them, and its breaks, when the company changes to hours alone', () => {
  const back = clock(DETAIL, ['startingTimer', '08:00:00'], ['startingLunch', '12:00:00'], ['endingLunch', '12:30:00']);
  const stopped = save(back, SIMPLE, { endingTimer: true, testingCurrentTime: at('16:00:00') });
  const times = { startTime: at('08:00:00'), endTime: at('16:00:00'), lunchTime: '30', duration: 27_000_000 };
  expect(stopped).toMatchObject(times);
  expect(save({ ...stopped, jobId: 'roof' }, SIMPLE, {}, { hours: '7', minutes: '30' })).toMatchObject(times);

  const corrected = save(stopped, SIMPLE, {}, { hours: '7', minutes: '0' });
  expect(corrected).toMatchObject({ startTime: null, endTime: null, lunchTime: null, duration: 25_200_000 });

  const again = save(stopped, SIMPLE, { startingTimer: true, testingCurrentTime: at('17:00:00') });
  expect(save(again, SIMPLE, { endingTimer: true, testingCurrentTime: at('18:00:00') }).duration).toBe(30_600_000);
});

test('a task follows the clock: it starts with the day, pauses for a break and ends with the day', () => {
  const options = { ...DETAIL, quarterHourRounding: true };
  const started = save({ ...newDay, activeTask: picked }, options, {
    startingTimer: true,
    testingCurrentTime: at('08:00:00'),
  });
  expect(started.activeTask).toMatchObject({ timerStart: at('08:00:00'), startTime: at('08:00:00') });

  const onBreak = save(started, options, { startingLunch: true, testingCurrentTime: at('12:00:00') });
  expect(onBreak).toMatchObject({ activeTask: null, tasks: [{ taskId: 'paint', duration: 14_400_000 }] });

  const back = save({ ...onBreak, activeTask: picked }, options, {
    endingLunch: true,
    testingCurrentTime: at('12:30:00'),
  });
  expect(back.activeTask).toMatchObject({ id: 'paint', timerStart: at('12:30:00'), duration: 0 });

  // The day's end is rounded, the task's is not.
  const stopped = save(back, options, { endingTimer: true, testingCurrentTime: at('17:07:00') });
  expect(stopped).toMatchObject({ activeTask: null, endTime: at('17:00:00') });
  expect(stopped.tasks?.[1]).toMatchObject({ startTime: at('12:30:00'), endTime: at('17:07:00') });

  expect(save({ ...newDay, activeTask: picked }, DETAIL).activeTask).toBeNull();
});

const run = { id: 'r', taskId: 'paint', startTime: at('09:00:00'), endTime: at('17:00:00'), duration: 28_800_000 };
const dayAfter = (clock: string) => `2024-03-06T${clock}-05:00`;
const afternoon = { startTime: at('11:00:00'), endTime: at('19:00:00') };
const evening = { startTime: at('17:00:00'), endTime: dayAfter('01:00:00') };
const nextDay = { startTime: dayAfter('09:00:00'), endTime: dayAfter('17:00:00') };
const again = { ...run, ...evening, id: 'again' };
const lastHour = { startTime: at('18:00:00'), endTime: at('19:00:00'), duration: 3_600_000 };

test.each<[string, Partial<WorkDay>, Partial<typeof run>]>([
  ['an earlier end', { endTime: at('16:00:00') }, { endTime: at('16:00:00'), duration: 25_200_000 }],
  ['a later start', { startTime: at('10:00:00') }, { startTime: at('10:00:00'), duration: 25_200_000 }],
  ['longer hours', { endTime: at('18:00:00') }, {}],
  ['a note', { notes: [] }, {}],
  ['a start and an end two hours later', afternoon, { startTime: at('11:00:00'), duration: 21_600_000 }],
  ['other hours', evening, evening],
  [
    'other hours, for another task',
    { ...evening, tasks: [{ ...run, taskId: 'wall' }] },
    { ...evening, taskId: 'wall' },
  ],
  [
    'other hours, a little fewer',
    { ...evening, startTime: at('17:02:00') },
    { ...evening, startTime: at('17:02:00'), duration: 28_680_000 },
  ],
  [
    'another day, to which the form has moved the task, with a later start',
    { startTime: dayAfter('10:00:00'), endTime: dayAfter('17:00:00'), tasks: [{ ...run, ...nextDay }] },
    { ...nextDay, startTime: dayAfter('10:00:00'), duration: 25_200_000 },
  ],
  [
    'another day and other hours',
    { startTime: dayAfter('00:00:00'), endTime: dayAfter('08:00:00'), tasks: [{ ...run, ...nextDay }] },
    { startTime: dayAfter('00:00:00'), endTime: dayAfter('08:00:00') },
  ],
  ['other hours, and the task by hand', { ...evening, tasks: [{ ...run, ...lastHour }] }, lastHour],
  ['other hours, in which the task was entered anew', { ...evening, tasks: [run, again] }, again],
])('a task that was clocked lies within the corrected shift: %s', (_, correction, cut) => {
  const opened = { ...newDay, startTime: at('09:00:00'), endTime: at('17:00:00'), tasks: [run] };
  expect(save({ ...opened, ...correction }, DETAIL, {}, { opened }).tasks).toEqual([{ ...run, ...cut }]);
});

test('without clock times a task takes no longer than the hours that count', () => {
  const options = { ...SIMPLE, quarterHourRounding: true };
  const running = save({ ...newDay, activeTask: picked }, options, {
    startingTimer: true,
    testingCurrentTime: at('08:00:00'),
  });
  const endingTimer = { endingTimer: true, testingCurrentTime: at('17:07:00') };
  const hours = { duration: 32_400_000, tasks: [{ duration: 32_400_000, endTime: at('17:00:00') }] };
  expect(save(running, options, endingTimer)).toMatchObject(hours);
  // Ended by hand a moment before.
  const ended = buildEndedTaskWorkDayUpdate(running.activeTask as ActiveTask, null, false, at('17:06:00'));
  expect(save({ ...running, ...ended }, options, endingTimer)).toMatchObject(hours);
});

test('places are kept only where the company records them, photos always', () => {
  const input = {
    position: { latitude: 45, longitude: -75 },
    localPhoto: { url: 'https://a/b', width: 1, height: 1 },
  };
  const event = { startingTimer: true };
  const located = save(newDay, { ...DETAIL, locationEnabled: true }, event, input);
  expect(located).toMatchObject({
    startPosition: input.position,
    startLocation: null,
    clockInPhotoLocal: input.localPhoto,
  });
  expect(save(newDay, DETAIL, event, input)).not.toHaveProperty('startPosition');
  const stopped = save(located, { ...DETAIL, locationEnabled: true }, { endingTimer: true }, input);
  expect(stopped).toMatchObject({ endPosition: input.position, clockOutPhotoLocal: input.localPhoto });
});
