/*
 * Plays lists of actions through the editor's reducer and checks the resulting state, its faults
 * and its durations. Fixtures at the top describe one employee's day, 5 March 2024, as blank,
 * finished, clocked and running; the tests vary them by spreading. Most of the cases are tables,
 * in which a row gives a record, the actions and the part of the result that matters. Tests whose
 * outcome depends on the present moment set a fake clock first and restore it when they finish.
 */
import { onTestFinished, vi } from 'vitest';
import { WorkDayFormats } from '@/domain/constants';
import { addDays, HOUR_MS, MINUTE_MS, parseTime, toDay, toLongTimeText } from '@/domain/dates/dates';
import type { ClockEventName, WorkDay } from '@/domain/records/workDay';
import { onBreakDay } from './editTimes';
import { constructState, type EditorAction, editorReducer, hasUnsavedChanges } from './editorState';
import { type Checks, getDuration, workDayBreaksErrors, workDayErrors } from './workDayErrors';

/**
 * Every stamp has the same offset, so clock times can be subtracted at sight: at('17:00') lies
 * nine hours after at('08:00'). Without a day it is the 5th.
 */
const at = (clock: string, day = '05') => `2024-03-${day}T${clock}:00+05:45`;
/**
 * The same moment in the parsed form that a picker hands over. The `!` holds as long as the clock
 * text can be parsed.
 */
const pick = (clock: string, day?: string) => parseTime(at(clock, day))!;
/**
 * Start and end both lie on the 5th, which fits a shift, a break or a task run. A night needs its
 * end written out with the day '06'.
 */
const span = (start: string, end: string) => ({ startTime: at(start), endTime: at(end) });
/**
 * The checks that most fault tests start from; single ones are overridden by spreading.
 */
const detail = { timeFormatOption: WorkDayFormats.detail, showBreakTimes: true };

/**
 * Also serves as a marker: `play` treats this very object as a new day, while a copy such as `{
 * ...blank, date }` counts as a saved one.
 */
const blank: WorkDay = { id: 'day', employeeID: 'ann', date: '2024-03-05', queryDate: '2024-03-05', duration: 0 };
const finished: WorkDay = { ...blank, ...span('08:00', '17:00'), duration: 9 * HOUR_MS };
/**
 * `timerStart` tells a clocked shift from a typed one. Corrections of the end depend on it: for a
 * typed shift, a move of up to twelve hours keeps the picked day.
 */
const clocked: WorkDay = { ...finished, timerStart: at('08:00') };
/**
 * A bare history entry, without event, clock or time. Tests that rebuild a break from its presses
 * add those themselves.
 */
const press = (clock: string) => ({ employeeId: 'ann', timestamp: pick(clock).ms, deviceInfo: null });
/**
 * `startDate` without an end is what makes this a running clock. The history holds the press that
 * began it, by which a double clock-in can be matched.
 */
const running: WorkDay = {
  ...blank,
  startTime: at('08:00'),
  startDate: at('08:00'),
  jobId: 'roof',
  editHistory: [press('08:00')],
};
/** Without clock times. */
const hoursAlone: WorkDay = { ...blank, duration: 7 * HOUR_MS };
const note = { id: 'note', text: 'Gate code 12' };
const task = { id: 'tiles', duration: 0, startTime: at('08:00') };
/**
 * The hours are passed in and not worked out from the span, so a run can carry a rounded figure,
 * such as 5.1 for 12:00 to 17:07. The start serves as id, so two runs in one list need different
 * starts.
 */
const run = (start: string, end: string, hours: number) => ({
  id: start,
  taskId: 'tiles',
  ...span(start, end),
  duration: hours * HOUR_MS,
});
/**
 * Stands for news about the running clock; null says that there is none.
 */
const timer = (record: WorkDay | null): EditorAction => ({ type: 'timer', timer: record });

/**
 * Applies the actions in order, each to the state that the one before has left. Adding `unsaved`
 * to the result lets a row check state and pending changes with one object.
 */
function play(record: WorkDay, actions: EditorAction[]) {
  // Compares by identity, not by content: just the `blank` constant itself opens as a new day.
  const state = actions.reduce(editorReducer, constructState(record, record === blank));
  return { ...state, unsaved: hasUnsavedChanges(state) };
}

// Each row reads as title, record, actions and expected part of the state. Take the night from
// 22:00 to 06:00 whose start is picked as 00:30 on the 5th: a day later is 00:30 on the 6th,
// before the end and 2.5 hours after the old start, so the start goes there and the end stays. Or
// a start moved from the 5th to the 7th: the end at 17:00 would lie two days behind, so it moves
// by two days, to 17:00 on the 7th.
test.each<[string, WorkDay, EditorAction[], object]>([
  ['opening the date sheet changes nothing', finished, [{ type: 'date', day: '2024-03-05' }], { unsaved: false }],
  [
    'a focused box keeps its hours until something is typed',
    finished,
    [{ type: 'focus', field: 'hours' }],
    { hours: '9' },
  ],
  [
    'a shift that did not last until the next evening ended on its own',
    { ...clocked, endTime: at('17:30', '06') },
    [{ type: 'endSooner' }],
    { workDay: expect.objectContaining({ endTime: toLongTimeText(pick('17:30')) }) },
  ],
  [
    'a shift whose clock was found on the way back to work ended nobody knows when',
    { ...clocked, endTime: at('08:05', '06') },
    [{ type: 'endSooner' }],
    { workDay: expect.objectContaining({ endTime: null }) },
  ],
  ['a break cannot add hours', finished, [{ type: 'lunchTime', text: '-30' }], { unsaved: false }],
  [
    'minutes round when their box is left',
    blank,
    [{ type: 'minutes', text: '53' }, { type: 'round' }],
    { minutes: '60', clockingIn: false },
  ],
  [
    'listed breaks stay as they are',
    { ...finished, breaks: [span('12:00', '12:30'), { ...span('15:00', '15:10'), duration: HOUR_MS / 6 }] },
    [{ type: 'deleteBreak', index: 0 }, { type: 'round' }],
    { workDay: { breaks: [span('15:00', '15:10')], lunchTime: '10' } },
  ],
  [
    'old minutes that nobody touched stay odd',
    { ...finished, duration: 7.2 * HOUR_MS, lunchTime: '20' },
    [{ type: 'hours', text: '8' }, { type: 'round' }],
    { hours: '8', minutes: '12', workDay: { lunchTime: '20' } },
  ],
  [
    'decimals of hours take the place of the minutes',
    { ...finished, duration: 7.5 * HOUR_MS },
    [{ type: 'hours', text: '8.5' }],
    { hours: '8.5', minutes: '' },
  ],
  [
    'an entered time ends the clock-in and its waiting task',
    blank,
    [
      { type: 'details', changes: { activeTask: task } },
      { type: 'time', field: 'startTime', time: pick('07:00', '04') },
    ],
    { clockingIn: false, workDay: { date: '2024-03-04', activeTask: null } },
  ],
  [
    'a later start takes the end along',
    finished,
    [{ type: 'time', field: 'startTime', time: pick('09:00', '07') }],
    { workDay: { endTime: '2024-03-07T17:00:00+05:45' } },
  ],
  [
    'a night shift that began only after midnight keeps its night',
    { ...finished, startTime: at('22:00'), endTime: at('06:00', '06') },
    [{ type: 'time', field: 'startTime', time: pick('00:30') }],
    { workDay: { date: '2024-03-06', startTime: toLongTimeText(pick('00:30', '06')), endTime: at('06:00', '06') } },
  ],
  [
    'a night shift that is moved to its morning, and then begins after midnight, lies in that',
    { ...finished, startTime: at('23:40'), endTime: at('08:00', '06') },
    [
      { type: 'date', day: '2024-03-06' },
      { type: 'time', field: 'startTime', time: pick('00:05', '06') },
    ],
    { workDay: { date: '2024-03-06', startTime: toLongTimeText(pick('00:05', '06')), endTime: at('08:00', '06') } },
  ],
  [
    'a night shift that is moved to another evening, and then begins after midnight, keeps its night',
    { ...finished, startTime: at('22:00'), endTime: at('06:00', '06') },
    [
      { type: 'date', day: '2024-03-07' },
      { type: 'time', field: 'startTime', time: pick('00:30', '07') },
    ],
    { workDay: { date: '2024-03-08', endTime: at('06:00', '08') } },
  ],
  [
    'a duty of a day that is moved to the next one, and then begins earlier, keeps its end',
    { ...finished, startTime: at('08:15'), endTime: at('08:00', '06') },
    [
      { type: 'date', day: '2024-03-06' },
      { type: 'time', field: 'startTime', time: pick('07:45', '06') },
    ],
    { workDay: { date: '2024-03-06', endTime: at('08:00', '07') } },
  ],
  [
    'a start that was rounded to midnight takes along no end of the day that was picked',
    finished,
    [{ type: 'time', field: 'startTime', time: pick('00:00', '06'), day: '2024-03-05' }],
    { workDay: { startTime: toLongTimeText(pick('00:00', '06')), endTime: at('17:00') } },
  ],
  [
    'an end that was rounded to midnight leaves the work day on its day',
    blank,
    [{ type: 'time', field: 'endTime', time: pick('00:00', '06'), day: '2024-03-05' }],
    { workDay: { date: '2024-03-05', endTime: toLongTimeText(pick('00:00', '06')) } },
  ],
  [
    'an end on a day before the start comes to its day',
    { ...finished, endTime: at('17:00', '03') },
    [{ type: 'time', field: 'endTime', time: pick('15:00', '03') }],
    { workDay: { endTime: toLongTimeText(pick('15:00')) } },
  ],
  [
    'a forgotten clock that began earlier keeps its day',
    { ...finished, startTime: at('12:00'), endTime: at('06:57', '06') },
    [{ type: 'time', field: 'startTime', time: pick('06:30') }],
    { workDay: { date: '2024-03-05' } },
  ],
  [
    'no second clock is offered',
    blank,
    [timer({ ...running, id: 'other' }), { type: 'clockingIn', on: true }],
    { clockingIn: false },
  ],
  [
    'an old copy of a clock holds up the clock-in and its task until the server has answered',
    blank,
    [
      { type: 'details', changes: { activeTask: task } },
      timer({ ...running, id: 'other' }),
      timer({ ...running, id: 'other', jobId: 'porch' }),
      timer(null),
    ],
    { clockingIn: true, workDay: { activeTask: task } },
  ],
  [
    'hours that were typed meanwhile stay',
    blank,
    [timer({ ...running, id: 'other' }), { type: 'hours', text: '8' }, timer(null)],
    { clockingIn: false, hours: '8' },
  ],
  [
    'each immediate write is the base of the next',
    running,
    [
      { type: 'details', changes: { jobId: 'porch' } },
      { type: 'details', changes: { notes: [note] } },
    ],
    { opened: { jobId: 'porch', notes: [note] }, unsaved: false },
  ],
  [
    'a break started elsewhere shows',
    running,
    [timer({ ...running, lunchStartDate: at('12:00') })],
    { workDay: { lunchStartDate: at('12:00') }, unsaved: false },
  ],
  [
    'a break taken elsewhere adds to an unsaved correction',
    { ...running, lunchTime: '10' },
    [{ type: 'submitBreak', lunchTime: '30' }, timer({ ...running, lunchTime: '25' })],
    { workDay: { lunchTime: '45' }, unsaved: true },
  ],
  [
    'a break ended and one taken elsewhere leave an unsaved one at its place, where an open picker looks for it',
    { ...running, breaks: [{ startTime: at('10:00') }] },
    [
      { type: 'addBreak' },
      timer({ ...running, breaks: [span('10:00', '10:15'), span('12:00', '12:20')] }),
      { type: 'breakTime', index: 1, field: 'startTime', time: pick('15:00') },
    ],
    {
      workDay: {
        breaks: [
          span('10:00', '10:15'),
          { startTime: toLongTimeText(pick('15:00')), endTime: '' },
          span('12:00', '12:20'),
        ],
      },
    },
  ],
  [
    'a clock-out elsewhere leaves the finished day, with what was entered meanwhile',
    running,
    [
      { type: 'submitBreak', lunchTime: '30' },
      timer({ ...running, id: 'next', startDate: at('18:00') }),
      { type: 'ended', record: finished },
    ],
    { isOver: false, opened: finished, hours: '9', workDay: { endTime: at('17:00'), lunchTime: '30' }, unsaved: true },
  ],
  [
    'of a double clock-in the earlier goes on, under its own id',
    running,
    [
      timer(running),
      timer({ ...running, id: 'first', startDate: at('07:55'), editHistory: [press('07:55'), press('08:00')] }),
    ],
    { workDay: { id: 'first' } },
  ],
  [
    'hours that are being typed for a saved day stay when that is clocked into again, and are those from before',
    hoursAlone,
    [
      { type: 'hours', text: '8' },
      timer({ ...hoursAlone, duration: 6 * HOUR_MS, startDate: at('17:00') }),
      timer(null),
      timer({ ...hoursAlone, duration: 7 * HOUR_MS, startDate: at('19:00') }),
    ],
    { opened: { duration: 6 * HOUR_MS }, workDayTimer: { startDate: at('19:00') }, hours: '8', unsaved: true },
  ],
  [
    'a finished day does not turn into its clock again, of which the device still has a copy',
    { ...hoursAlone, updatedAt: 2 },
    [timer({ ...hoursAlone, startDate: at('08:00'), updatedAt: 1 })],
    { opened: { updatedAt: 2 } },
  ],
  [
    'but into one that this device has started, whose time may be behind',
    { ...hoursAlone, updatedAt: 2 },
    [timer({ ...hoursAlone, startDate: at('17:00'), updatedAt: 1, offline: true })],
    { workDay: { startDate: at('17:00') } },
  ],
  [
    'another shift does not take its place: the one before, which a device without a connection takes to be running',
    running,
    [timer({ ...running, id: 'before', startDate: at('05:00'), editHistory: [press('05:00')] })],
    { workDay: { id: 'day' } },
  ],
  [
    'nor the next one, to which a press has passed',
    running,
    [timer({ ...running, id: 'next', startDate: at('10:40') })],
    { workDay: { id: 'day' } },
  ],
  [
    'breaks that were not submitted are dropped',
    finished,
    [{ type: 'show', sheet: 'clockOutBreak' }, { type: 'addBreak' }, { type: 'hide', sheet: 'clockOutBreak' }],
    { unsaved: false },
  ],
  [
    'the minutes go with the last break',
    { ...finished, lunchTime: '30', breaks: [{ ...span('12:00', '12:30'), duration: HOUR_MS / 2 }] },
    [{ type: 'deleteBreak', index: 0 }],
    { workDay: { lunchTime: '0' } },
  ],
  [
    'minutes from before breaks were listed outlast a break that is added by mistake',
    { ...finished, lunchTime: '30' },
    [
      { type: 'addBreak' },
      { type: 'breakTime', index: 0, field: 'startTime', time: pick('12:00') },
      { type: 'deleteBreak', index: 0 },
    ],
    { workDay: { lunchTime: '30' }, unsaved: false },
  ],
])('%s', (_, record, actions, expected) => {
  // Compares just the keys that a row names, also inside nested objects. Arrays must still have
  // the same length, so a row that lists breaks also proves that no other break is left.
  expect(play(record, actions)).toMatchObject(expected);
});

// Shift, break and task carry stamps of their own, so all of them have to move by the same number
// of days.
test('another date moves a night shift whole', () => {
  // The shift runs past midnight while its break and its task lie before it. Neither the break nor
  // the day carries any break minutes.
  const night = {
    ...blank,
    startTime: at('22:00'),
    endTime: at('06:00', '06'),
    breaks: [span('23:00', '23:30')],
    tasks: [run('22:00', '23:00', 1)],
  };
  // From 5 March back to 29 February are five days. The end on the 6th thus lands on 1 March,
  // across the end of a month in a leap year.
  const state = play(night, [{ type: 'date', day: '2024-02-29' }]);
  // The record's own duration is 0, so these eight hours can come just from 22:00 to 06:00. A
  // start moved without its end would give days instead.
  expect(getDuration(state, detail)).toBe(8 * HOUR_MS);
  expect(state.workDay).toMatchObject({
    endTime: '2024-03-01T06:00:00+05:45',
    breaks: [{ endTime: '2024-02-29T23:30:00+05:45' }],
    tasks: [{ startTime: '2024-02-29T22:00:00+05:45' }],
  });
});

// Rows give the expected fault, the changes to the finished shift of 08:00 to 17:00, and the
// checks; undefined means no fault. Breaks may touch at 12:30, but one minute in common is an
// overlap. With 60 minutes of lunch the nine hours shrink to eight, less than the nine of the
// task. A required break is asked for once the end changes, not for a mere note, and a lunch time
// of '0' counts as an answer.
test.each<[string | undefined, Partial<WorkDay>, Checks]>([
  ['pending', {}, { isPending: true }],
  ['incomplete', {}, { needsJob: true }],
  ['incomplete', { endTime: null }, {}],
  ['incomplete', { breaks: [{ startTime: at('12:00'), endTime: '' }] }, {}],
  ['incomplete', { endTime: at('18:00') }, { breakRequired: true, showBreakTimes: false }],
  [undefined, { notes: [note] }, { breakRequired: true, showBreakTimes: false }],
  [undefined, { lunchTime: '0' }, { breakRequired: true, showBreakTimes: false }],
  [undefined, { breaks: [span('12:00', '12:30'), span('12:30', '13:00')] }, {}],
  ['overlap', { breaks: [span('12:00', '12:31'), span('12:30', '13:00')] }, {}],
  ['breakRange', { breaks: [span('16:45', '17:15')] }, {}],
  ['breakRange', { breaks: [span('12:30', '12:00')] }, {}],
  ['invalid_duration', { lunchTime: '60', tasks: [run('08:00', '17:00', 9)] }, {}],
  [undefined, { duration: HOUR_MS, tasks: [run('08:00', '17:00', 9)] }, {}],
  ['invalid_range', { tasks: [run('07:00', '09:00', 2)] }, {}],
  [undefined, { startTime: null, endTime: null }, { timeFormatOption: undefined }],
])('the fault is %s in %j under %j', (kind, changes, checks) => {
  const state = play(finished, [{ type: 'details', changes }]);
  // The row's checks come last and win, even with undefined: the last row clears the time format
  // in this way, and missing times are then no fault.
  expect(workDayErrors(state, { ...detail, ...checks })?.kind).toBe(kind);
});

// Three stages: a new day without its clock-in, a saved one that has hours but no times, and the
// same one after a start was entered alone.
test('a new day needs its times; hours from before the company recorded them take a note, and times only as a pair', () => {
  expect(workDayErrors(play(blank, [{ type: 'clockingIn', on: false }]), detail)?.kind).toBe('incomplete');
  // Has another id and is a copy, so it opens as a saved day with eight hours and no times.
  const entered = { ...blank, id: 'old', duration: 8 * HOUR_MS };
  const noted = play(entered, [{ type: 'details', changes: { notes: [note] } }]);
  // The note leaves the hours as they were stored, and the missing times are no fault.
  expect([getDuration(noted, detail), workDayErrors(noted, detail)]).toEqual([8 * HOUR_MS, undefined]);
  // One time without the other makes the day incomplete, although its eight hours were enough
  // before.
  const started = play(entered, [{ type: 'time', field: 'startTime', time: pick('08:00') }]);
  expect(workDayErrors(started, detail)?.kind).toBe('incomplete');
});

// Separates runs that the clock has left slightly off, which are accepted, from a run that is
// added outside the shift, which is not.
test('a task that the clock ran past the rounded end, or through a break, keeps nobody from correcting the shift', () => {
  // The second run ends seven minutes after the shift does at 17:00, and the two add up to 9.1
  // hours in a shift of nine.
  const tasks = [run('08:00', '12:00', 4), run('12:00', '17:07', 5.1)];
  const record = { ...clocked, tasks };
  const faultAfter = (changes: Partial<WorkDay>) =>
    workDayErrors(play(record, [{ type: 'details', changes }]), detail)?.kind;
  expect(faultAfter({ notes: [note] })).toBeUndefined();
  // Half an hour of lunch leaves 8.5 hours for 9.1 hours of runs, and still no fault is raised on
  // this clocked shift.
  expect(faultAfter({ lunchTime: '30' })).toBeUndefined();
  // `with` returns a changed copy, so `tasks` is intact for the next line. The run that passes
  // 17:00 is still in the list.
  expect(faultAfter({ tasks: tasks.with(0, { ...run('08:00', '11:00', 3) }) })).toBeUndefined();
  // This run begins at 07:00, an hour before the shift, and was not among the recorded ones.
  expect(faultAfter({ tasks: [...tasks, run('07:00', '08:00', 1)] })).toBe('invalid_range');
  // Entered hours pay the runs as they are.
  const typed = play(record, [{ type: 'hours', text: '8' }]);
  // Eight typed hours are fewer than the 9.1 of the runs. Here the comparison counts, unlike with
  // the lunch above.
  expect(workDayErrors(typed, { timeFormatOption: WorkDayFormats.simple })?.kind).toBe('invalid_duration');
});

// Both halves depend on the present moment or on the shift's limits, so the time is fixed first
// and then moved towards midnight.
test('a saved day runs again only today, and the breaks entered to stop it lie within its shift', () => {
  vi.useFakeTimers({ now: pick('16:00').ms });
  // Registered before the first expectation, so that real time comes back even when one fails and
  // later tests do not inherit the fake clock.
  onTestFinished(() => void vi.useRealTimers());
  // Spreading `blank` makes this a saved day. The last argument asks for the faults of a clock-in,
  // which is why the day is compared with today.
  const clockIn = (date: string, checks = detail) => workDayErrors(play({ ...blank, date }, []), checks, true)?.kind;
  expect([clockIn(toDay()), clockIn('2024-03-01')]).toEqual([undefined, 'notToday']);
  // A new shift is today's, whichever day is on show.
  const added = constructState({ ...blank, date: '2024-03-01' }, true);
  // The same past date as above, but opened as new through the second argument of
  // `constructState`, and it passes.
  expect(workDayErrors(added, detail, true)).toBeUndefined();

  // The planner shows the day on which the clock of the last one has begun.
  const [today, next] = [toDay(), addDays(toDay(), 1)];
  // With rounding to quarters the start of a clock may fall on another day than the press.
  const quarters = { ...detail, quarterHourRounding: true };
  // 23:52 is nearer to 23:45 than to midnight, so the rounded start is still today's and the next
  // day is refused. The text has no offset and is read in the zone of the device.
  vi.setSystemTime(Date.parse(`${today}T23:52:00`));
  expect(clockIn(next, quarters)).toBe('notToday');
  // 23:54 is nearer to midnight, so the rounded start belongs to the next day. That day is then
  // accepted beside today, but without rounding it is still refused.
  vi.setSystemTime(Date.parse(`${today}T23:54:00`));
  expect([clockIn(next, quarters), clockIn(today, quarters), clockIn(next)]).toEqual([
    undefined,
    undefined,
    'notToday',
  ]);
  // Checks the breaks of a plain record, without the reducer. The shift ends at 16:00, so the
  // break from 15:45 to 16:15 leaves it by a quarter of an hour.
  const clockOut = (...breaks: ReturnType<typeof span>[]) =>
    workDayBreaksErrors({ ...blank, ...span('08:00', '16:00'), breaks }, detail)?.kind;
  expect(clockOut(span('12:00', '12:30'))).toBeUndefined();
  expect(clockOut(span('12:00', '12:30'), span('12:15', '12:45'))).toBe('overlap');
  expect(clockOut(span('15:45', '16:15'))).toBe('breakRange');
});

// The shift begins at 18:00 on the 5th, and each time is picked on the 5th. 00:15 lies before that
// start and moves to the 6th, where it is within the shift. 02:15 would come after the end at
// 02:00 there, too, so it stays as picked. 19:00 already fits.
test.each([
  ['00:15', { endTime: at('02:00', '06') }, '06'],
  ['00:15', {}, '06'],
  ['02:15', { endTime: at('02:00', '06') }, '05'],
  ['19:00', {}, '05'],
])('a break at %s of a night shift, %o, lies on the %sth', (clock, more, day) => {
  // Rows without an end take the present as the limit of the shift, so it has to be fixed at
  // 02:00.
  vi.useFakeTimers({ now: pick('02:00', '06').ms });
  onTestFinished(() => void vi.useRealTimers());
  expect(onBreakDay({ ...blank, startTime: at('18:00'), ...more }, pick(clock))).toEqual(pick(clock, day));
});

// The clock ran from 08:00 on the 5th to 06:57 on the 6th. 16:00 on the 6th would be 32 hours
// after the start and nine from the old end, so the 5th is meant. 05:00 is within a day of the
// start and stays. Midnight of the 7th still closes the 6th, so it becomes the first midnight
// after the start. 16:00 on the 7th is another day than the picker showed, so it is taken at its
// word.
test.each([
  ['16:00', '06', '05'],
  ['10:30', '06', '05'],
  ['05:00', '06', '06'],
  ['00:00', '07', '06'],
  // A duty of a day, which ran over.
  ['08:20', '06', '06'],
  ['16:00', '07', '07'],
])(
  'the end of a clock that ran until the next morning, put right to %s on the %sth, is on the %sth',
  (clock, day, on) => {
    // Being clocked matters here: 10:30 is just 3 hours 33 minutes from the old end, and for a
    // typed shift so small a move would keep its day.
    const forgotten = { ...clocked, endTime: at('06:57', '06') };
    const { workDay } = play(forgotten, [{ type: 'time', field: 'endTime', time: pick(clock, day) }]);
    expect(workDay.endTime).toBe(toLongTimeText(pick(clock, on)));
    // 12:30 on the 6th lies after the end at 06:57, but 12:30 on the 5th is within the shift.
    expect(onBreakDay(forgotten, pick('12:30', '06'))).toEqual(pick('12:30', '05'));
  },
);

// The two rows keep their day for different reasons. The clocked one moves by ten minutes, too
// little to count as another day. The typed one lasts longer than a day, so its days were chosen
// on purpose.
test.each([
  ['was clocked, by little', clocked, '20:00'],
  ['was typed', finished, '16:00'],
])('a duty of days keeps its last one when its end is put right: it %s', (_, record, end) => {
  // From 08:00 on the 5th to 20:10 on the 7th are more than 60 hours, far past the single day
  // after which an end may be taken for a forgotten one.
  const duty = { ...record, endTime: at('20:10', '07') };
  const { workDay } = play(duty, [{ type: 'time', field: 'endTime', time: pick(end, '07') }]);
  expect(workDay.endTime).toBe(toLongTimeText(pick(end, '07')));
});

// None of these has a `timerStart`, so the nearest day wins. From 00:30 to 23:30 on the 6th would
// be 23 hours, so 23:30 goes back to the 5th. From 07:30 to 08:30 is one hour and stays on the
// 6th. The last row lasts exactly 24 hours, which already counts as a duty of a day.
test.each([
  ['17:00', '00:30', '23:30', '05'],
  ['17:00', '00:00', '23:30', '05'],
  ['08:00', '07:30', '08:30', '06'],
  ['08:00', '08:00', '10:00', '06'],
])('the end of a shift that was typed as %s to %s, put right to %s, is on the %sth', (start, end, right, on) => {
  const typed = { ...finished, startTime: at(start), endTime: at(end, '06') };
  const { workDay } = play(typed, [{ type: 'time', field: 'endTime', time: pick(right, '06') }]);
  expect(workDay.endTime).toBe(toLongTimeText(pick(right, on)));
});

// Both ends are picked on the 6th at a time that has not come yet, and so must belong to the 5th.
// From 13:55 to 14:00 are just five minutes, so in that row the future alone decides.
test.each([
  ['17:00', '16:58', '19:00'],
  ['06:00', '13:55', '14:00'],
])('a shift from %s that is ended only at the next one, at %s, ended at %s of its own day', (start, out, end) => {
  // Set to the moment of the clock-out. With the real time, 14:00 on the 6th would be long past
  // and pass for a small correction of 13:55.
  vi.useFakeTimers({ now: pick(out, '06').ms });
  onTestFinished(() => void vi.useRealTimers());
  const forgotten = { ...clocked, startTime: at(start), endTime: at(out, '06') };
  const { workDay } = play(forgotten, [{ type: 'time', field: 'endTime', time: pick(end, '06') }]);
  expect(workDay.endTime).toBe(toLongTimeText(pick(end)));
});

/**
 * An end picked on the 5th, shared by the tables of clocked breaks below.
 */
const end = (clock: string): EditorAction => ({ type: 'time', field: 'endTime', time: pick(clock) });

// The presses record a break from 12:00 to 12:30. An end at 12:10 leaves ten minutes of it, and a
// start at 12:30 none. Shortening is not final: after 12:00 and then 16:00 the 30 are back, which
// works because the history still has the presses. Typed minutes are left alone, a typed 0
// included. After a move to the 6th the presses no longer lie within the shift, and the 30 minutes
// stay.
test.each<[string, EditorAction[], minutes: string]>([
  ['ends when it began', [end('12:00')], '0'],
  ['ends within it', [end('12:10')], '10'],
  ['begins after it', [{ type: 'time', field: 'startTime', time: pick('12:30') }], '0'],
  ['ends before it, and then after it again', [end('12:00'), end('16:00')], '30'],
  ['ends before it, with minutes that were typed', [{ type: 'lunchTime', text: '15' }, end('12:00')], '15'],
  [
    'ends before it, and then after it, with none typed',
    [{ type: 'lunchTime', text: '0' }, end('12:00'), end('16:00')],
    '0',
  ],
  [
    'is moved to another day',
    [
      { type: 'date', day: '2024-03-06' },
      { type: 'time', field: 'endTime', time: pick('12:00', '06') },
    ],
    '30',
  ],
])('the clocked break of a shift that %s', (_, actions, minutes) => {
  // Completes the bare press with what a break is rebuilt from. `clock` is the id of the record
  // from the fixtures.
  const pressed = (event: ClockEventName, clock: string) => ({ ...press(clock), event, clock: 'day', time: at(clock) });
  const editHistory = [
    pressed('startingTimer', '08:00'),
    pressed('startingLunch', '12:00'),
    pressed('endingLunch', '12:30'),
    pressed('endingTimer', '17:00'),
  ];
  expect(play({ ...clocked, lunchTime: '30', editHistory }, actions).workDay.lunchTime).toBe(minutes);
});

// Found at 17:30 the next day, the break has run for 1770 minutes. Ending the shift sooner puts
// its end at 17:30 on the 5th, which leaves 12:00 to 17:30, or 330. Found at 08:05, the sooner end
// would be five minutes after the start, so it is cleared; entering 16:00 then gives 240.
test.each<[string, EditorAction[], minutes: string]>([
  ['17:30', [], '330'],
  ['08:05', [end('16:00')], '240'],
])('a break in which a clock was forgotten until %s ends with its shift', (found, actions, minutes) => {
  // Takes a whole stamp instead of a clock time, because these presses fall on two days.
  const pressed = (event: ClockEventName, time: string) => ({
    employeeId: 'ann',
    timestamp: Date.parse(time),
    deviceInfo: null,
    event,
    clock: 'day',
    time,
  });
  const out = at(found, '06');
  // Break and shift end with the same press, so both carry the same moment.
  const editHistory = [
    pressed('startingTimer', at('08:00')),
    pressed('startingLunch', at('12:00')),
    pressed('endingLunch', out),
    pressed('endingTimer', out),
  ];
  // The stored minutes are those of the whole forgotten stretch, as text: 1770 for the first row
  // and 1205 for the second. Neither may survive the correction.
  const lunchTime = String((Date.parse(out) - Date.parse(at('12:00'))) / MINUTE_MS);
  const forgotten = { ...clocked, endTime: out, lunchTime, editHistory };
  // The shift is first ended sooner, and the row's own actions follow; the second row has to enter
  // an end because that step has left none.
  expect(play(forgotten, [{ type: 'endSooner' }, ...actions]).workDay.lunchTime).toBe(minutes);
});
