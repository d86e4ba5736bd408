/*
 * Checks the rules of the schedule editor without rendering it. Each case runs a list of events
 * through the real reducer, starting from an editor opened on Wednesday, 13 March 2024, and then
 * looks at the record, the refusal or the state that results. An edit event loads a stored series
 * into the form; without one the case is about a new schedule. The dates matter: the series works
 * Mondays and Wednesdays, has lost the 11th, and has another address on the 13th.
 */
import { EditModes } from '@/domain/constants';
import type { Schedule } from '@/domain/records/schedule';
import { type EditorEvent, editorReducer, type ScheduleForm, startEditor } from './editorState';
import { buildSchedule, checkEditedDay, checkSchedule, isUnchanged } from './scheduleRecord';

/**
 * Week days count from Sunday as 0, so the 4th of March 2024, a Monday, is 1.
 */
const [MON, TUE, WED, FRI, SAT] = [1, 2, 3, 5, 6];
/**
 * Pads the day to two digits, because days are compared as text and 2024-03-4 would sort after
 * 2024-03-13.
 */
const march = (day: number) => `2024-03-${String(day).padStart(2, '0')}`;

/** Mondays and Wednesdays from the 4th to the 20th, without the 11th. */
const series: Schedule = {
  id: 's',
  startDate: march(4),
  endDate: march(20),
  weekDays: [MON, WED],
  repeating: true,
  startTime: 'Tue Mar 05 2024 08:30:00 GMT-0500',
  startHourMin: 8.5,
  jobId: 'roof',
  address: 'Yard',
  showJobNotes: true,
  employeeIds: ['eve'],
  instructions: [{ id: 'a', text: 'Sweep' }],
  deletedDates: [march(11)],
  changes: { [march(13)]: { address: 'Main St' } },
};

/** An editor that was opened on Wednesday the 13th. */
const after = (...events: EditorEvent[]) =>
  events.reduce(editorReducer, startEditor({ currentDate: march(13), userId: 'eve', last: series }));
const change = (fields: Partial<ScheduleForm>): EditorEvent => ({ type: 'change', fields });
/**
 * A press toggles: it adds a week day that is missing and takes out one that is there.
 */
const press = (weekDay: number): EditorEvent => ({ type: 'weekDay', weekDay });
const repeat = (repeating: boolean): EditorEvent => ({ type: 'repeat', repeating });
const start = (day: string): EditorEvent => ({ type: 'startDate', day });
/**
 * For a series this is the day from which the edit counts; for a single day it is the date to
 * which that day moves.
 */
const from = (day: number): EditorEvent => ({ type: 'editedDay', day: march(day) });
const oneDay: EditorEvent = { type: 'edit', mode: EditModes.single, stored: series };
const whole: EditorEvent = { type: 'edit', mode: EditModes.master, stored: series };
/**
 * Serves both as expected fields of a record and as a part of stored series.
 */
const days = (first: number, last: number, weekDays: number[], repeating = false) => ({
  startDate: march(first),
  endDate: march(last),
  weekDays,
  repeating,
});

/** The same, but for a series that ends on the day that it was opened on. */
const until13 = (...weekDays: number[]): EditorEvent => ({
  ...whole,
  stored: { ...series, weekDays, endDate: march(13) },
});

// Events on the left, fields of the record on the right. A new schedule starts with Wednesday the
// 13th; adding Friday and Monday stretches it from the 11th to the 15th. A series that ends on the
// 13th, its last working day of that week, grows to the 15th when Friday is added. If it already
// worked Fridays, the 13th was a chosen end, and adding Saturday leaves it alone.
test.each<[string, EditorEvent[], Partial<Schedule>]>([
  ['a new one has the times of the last', [], { ...days(13, 13, [WED]), startHourMin: 8.5, endHourMin: null }],
  ['week days span their week', [press(FRI), press(MON)], days(11, 15, [MON, WED, FRI])],
  ['the last week day stays', [press(WED)], days(13, 13, [WED])],
  ['a picked start is the only day', [press(FRI), start(march(18))], days(18, 18, [MON])],
  ['a look at the start changes nothing', [press(FRI), start(march(13))], days(13, 15, [WED, FRI])],
  ['repeating until the first day does not repeat', [repeat(true)], days(13, 13, [WED])],
  ['a series keeps its span', [whole, press(FRI), start(march(6))], days(6, 20, [MON, WED, FRI], true)],
  [
    'in its last week a series works the added day',
    [until13(MON, WED), press(WED), press(FRI)],
    days(4, 15, [MON, FRI], true),
  ],
  [
    'one that ends amid its days does not',
    [until13(MON, WED, FRI), press(SAT)],
    days(4, 13, [MON, WED, FRI, SAT], true),
  ],
  ['without repeating its first week is left', [whole, start(march(6)), repeat(false)], days(4, 6, [MON, WED])],
  ['a series is edited without overrides', [whole], { address: 'Yard', deletedDates: [march(11)] }],
  [
    'one day has its overrides as values, and can move to a day that the series lost',
    [oneDay, from(11)],
    { ...days(11, 11, [MON]), address: 'Main St', deletedDates: null, changes: null },
  ],
  [
    'another job brings its address',
    [whole, { type: 'job', job: { id: 'barn', address: '' } }],
    { jobId: 'barn', address: '' },
  ],
  ['the same job leaves it', [whole, { type: 'job', job: { id: 'roof', address: 'Hill' } }], { address: 'Yard' }],
  ['no job, no job tasks', [whole, { type: 'job' }], { jobId: '', address: 'Yard', showJobNotes: false }],
  ['empty tasks are dropped', [change({ instructions: [{ id: 'b', text: '' }] })], { instructions: null }],
])('%s', (_, events, record) => {
  // Only the fields named in the case are compared, so a case says nothing about the others.
  expect(buildSchedule(after(...events), 'id')).toMatchObject(record);
});

/**
 * Deleted days inside a span are no obstacle: a start on the 6th passes over the lost 11th. Moving
 * the start onto the 11th itself is refused.
 */
const TAKEN_OUT = 'scheduling:day_taken_out';

// With several faults the first check wins, so missing people are reported before a missing time.
// A new schedule from 13 March may run until 12 May but not 13 May, and the series from 4 March
// 2024 until 4 March 2026 but not a day longer. From Thursday the 14th to Tuesday the 19th there
// is no Wednesday to work, so that range is refused too.
test.each<[EditorEvent[], string | undefined]>([
  [[change({ employeeIds: [], startTime: '' })], 'timeSheet:no_employees'],
  [[change({ startTime: '' })], 'timeSheet:add_start_time'],
  [[repeat(true), change({ endDate: '2024-05-12' })], undefined],
  [[repeat(true), change({ endDate: '2024-05-13' })], 'timeSheet:new_schedule_for_2_month_only'],
  [[repeat(true), change({ endDate: march(6) })], 'common:invalid_date'],
  [[repeat(true), start(march(14)), change({ endDate: march(19) })], 'common:invalid_date'],
  [[whole, change({ endDate: '2026-03-04' })], undefined],
  [[whole, change({ endDate: '2026-03-05' })], 'scheduling:two_years_only'],
  [[{ ...whole, stored: { ...series, ...days(11, 11, [MON]), deletedDates: [march(13)] } }, press(WED)], TAKEN_OUT],
  [[{ ...whole, stored: { ...series, startDate: march(13) } }, start(march(11))], TAKEN_OUT],
  [[{ ...whole, stored: { ...series, startDate: march(13) } }, start(march(6))], undefined],
  [[{ ...whole, stored: { ...series, startDate: march(13) } }, repeat(false)], undefined],
])('publishing after %j is refused with %s', (events, message) => {
  expect(checkSchedule(after(...events))?.[1]).toBe(message);
});

/**
 * A series of one week, the 11th and the 13th, with no deleted days, so the 11th counts here.
 */
const week: EditorEvent = {
  ...whole,
  stored: { ...series, ...days(11, 13, [MON, WED]), deletedDates: null },
};
const splitOff: EditorEvent = { ...whole, stored: { ...series, splitFrom: 'first' } };
/**
 * Moves that week to the 4th and takes out Wednesday, which leaves Monday the 4th as the only day.
 */
const toWeekBefore = [week, start(march(4)), press(WED)];

// The edited day is the 13th unless a case picks another. Ending on the 12th leaves nothing to
// change from the 13th on, but the 6th still works. A day before the start is allowed, except for
// a series that was split off another.
test.each<[string, EditorEvent[], boolean]>([
  ['after its last one', [change({ endDate: march(12) })], false],
  ['within it', [change({ endDate: march(12) }), from(6)], true],
  ['before its first one', [from(1)], true],
  ['before its first one, where it was split off another', [splitOff, from(1)], false],
  ['for whose week it is to stand', [repeat(false)], true],
  ['after the last one of that week', [repeat(false), from(15)], false],
  ['after the week to which it moves', toWeekBefore, false],
])('whether a series can be changed from a day %s', (_, events, expected) => {
  // The series is loaded first; a case that brings its own edit event replaces it.
  const refusal = checkEditedDay(after(whole, ...events));
  expect(refusal).toEqual(expected ? undefined : ['timeSheet:invalid_schedule', 'common:invalid_date']);
});

/**
 * Opening this question is what proposes a day, so the cases send it after their changes.
 */
const ask: EditorEvent = { type: 'open', dialog: 'MASTER_DATE' };

// With an end on the 12th the proposal is the 6th, since the 11th was deleted. When the end moves
// on to the 27th, the 13th is proposed again. In the last case the user picked the 6th and the end
// is the same as before, so the pick stays.
test.each<[string, EditorEvent[], first: string]>([
  ['ends before it', [whole, change({ endDate: march(12) })], march(6)],
  ['ends later again', [whole, change({ endDate: march(12) }), ask, change({ endDate: march(27) })], march(13)],
  ['goes on', [whole, press(FRI)], march(13)],
  ['stands for its week', [whole, repeat(false)], march(13)],
  ['has lost that day of one week', [week, press(WED)], march(11)],
  ['stands on an earlier day of its last week', [until13(WED), press(TUE), press(WED)], march(12)],
  ['has it back', [week, press(WED), ask, press(WED)], march(13)],
  ['moves to the week before', toWeekBefore, march(4)],
  ['stands on one day between two others', [whole, repeat(false), start(march(12))], march(12)],
  ['stands on one day before all others', [whole, repeat(false), start('2024-02-28')], '2024-02-28'],
  ['has the end that it had', [whole, from(6), change({ endDate: march(20) })], march(6)],
])('the day from which the edit is to count is proposed anew for a series that now %s', (_, events, first) => {
  const state = after(...events, ask);
  // The proposed day must also pass the check, or the question would offer an answer that is then
  // refused.
  expect([state.lastEditedDate, checkEditedDay(state)]).toEqual([first, undefined]);
});

// Friday pressed twice is back where it was, and the first day of a series edit alone is no
// change. Moving a single day from the 13th to the 14th is one.
test.each<[EditorEvent[], boolean]>([
  [[oneDay], true],
  [[whole, press(FRI), press(FRI), from(18)], true],
  [[oneDay, from(14)], false],
  [[whole, change({ instructions: [{ id: 'a', text: 'Sweep twice' }] })], false],
])('after %j nothing has changed: %s', (events, expected) => {
  expect(isUnchanged(after(...events))).toBe(expected);
});

// The question's own close arrives after the picker has opened and must not shut it. Closing the
// picker then leads back to the question, not to the bare form.
test('the question for the first day comes back after its picker, whatever closes late', () => {
  const state = after(
    whole,
    { type: 'open', dialog: 'EDIT_DATE' },
    { type: 'close', dialog: 'MASTER_DATE' },
    { type: 'close', dialog: 'EDIT_DATE' },
  );
  expect(state.dialog).toBe('MASTER_DATE');
});
