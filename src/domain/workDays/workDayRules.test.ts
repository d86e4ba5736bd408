/*
 * Checks the rules that work days follow before they are changed: who may clock in, whether breaks
 * fit, and which questions come before a deletion or hours that lie ahead. It also covers how days
 * are sorted, grouped and put into words. Records come from `workDay` and most times from `at`, so
 * a case states only what matters to it. Dialogs are replaced by functions that note what was
 * asked and, where an answer is awaited, press a button at once. Only the test of new hours sets
 * the clock.
 */
import { onTestFinished, vi } from 'vitest';
import { HOUR_MS } from '../dates/dates';
import type { AlertButton } from '../platform/alerts';
import type { WorkDay } from '../records/workDay';
import { hasActiveWorkDayTimers } from './activeTimers';
import { validateBreaksComplete, validateBreaksOverlap, validateWorkDayRanges } from './breakChecks';
import { canClockIn } from './clockRules';
import { confirmFutureWorkDaySubmit, confirmWorkDayDelete } from './confirmations';
import { workDayLength, workDayStartTime } from './eventTexts';
import { getWorkDayNotes, getWorkDayNotesWithContent } from './notes';
import { buildWorkDaySections } from './sections';
import { sortWorkDays } from './sortWorkDays';

/**
 * The fixed offset makes each time one instant in any time zone: `at('08:00')` is 13:00 UTC.
 */
const at = (clock: string) => `2024-03-05T${clock}:00-05:00`;

/**
 * The given fields are spread last and win over the defaults. The duration is 0 unless a case sets
 * it, and `date` does not follow a changed `queryDate`.
 */
function workDay(fields: Partial<WorkDay> = {}): WorkDay {
  return { id: 'w1', employeeID: 'e1', date: '2024-03-05', queryDate: '2024-03-05', duration: 0, ...fields };
}

// The columns after the title are the record, the running timer, the format, the places flag and
// the expected answer. Rows three and four differ only in the flag, which alone turns the answer
// to no.
test.each([
  ['a new work day', null, null, 'DETAIL', true, true],
  ['a saved one with times', workDay(), null, 'DETAIL', false, false],
  ['a saved one without times', workDay(), null, 'SIMPLE', false, true],
  ['a saved one without times but with places', workDay(), null, 'SIMPLE', true, false],
  ['a running one', { startDate: at('08:00') }, null, 'SIMPLE', false, false],
  ['anybody whose timer runs', null, workDay(), 'DETAIL', false, false],
] as const)('clocking in: %s', (_, record, timer, format, gps, allowed) => {
  expect(canClockIn(record, timer, { id: 'e1' }, format, gps)).toBe(allowed);
  // Without an employee the answer is no, even in the rows that allow it above.
  expect(canClockIn(record, timer, null, format, gps)).toBe(false);
});

// These three checks answer differently: two return an object keyed by the index of the faulty
// break, while the overlap check returns true when the breaks are apart.
test('breaks must be complete, apart from each other and inside the work day', () => {
  const morning = { startTime: at('10:00'), endTime: at('10:15') };
  const noon = { startTime: at('12:00'), endTime: at('12:30') };
  const late = { startTime: at('12:30'), endTime: at('17:01') };
  // A break without an end that starts inside `noon`. The overlap check still passes with it in
  // the list.
  const open = { startTime: at('12:10') };

  // True marks a time that is missing. The complete break at index 0 gets no entry at all.
  expect(validateBreaksComplete([morning, open, { startTime: '' }])).toEqual({
    1: { startTime: false, endTime: true },
    2: { startTime: true, endTime: true },
  });
  // The list is out of order on purpose, and `late` starts at 12:30, the minute `noon` ends.
  // Touching is no overlap.
  expect(validateBreaksOverlap([late, morning, noon, open])).toBe(true);
  // One shared minute is enough: this break ends at 10:01 and `morning` starts at 10:00.
  expect(validateBreaksOverlap([late, morning, { startTime: at('09:00'), endTime: at('10:01') }])).toBe(false);
  const timed = workDay({ startTime: at('10:00'), endTime: at('17:00') });
  // `morning` starts exactly with the work day and passes, while `late` ends at 17:01, a minute
  // after it, and is reported under its index 2.
  expect(validateWorkDayRanges([morning, open, late], timed)).toEqual({ 2: true });
  // A work day without times sets no bounds, so nothing can lie outside them.
  expect(validateWorkDayRanges([late], workDay())).toEqual({});
});

test('running timers are named before anything is marked paid', () => {
  const shown: unknown[][] = [];
  const alert = (...dialog: unknown[]) => void shown.push(dialog);
  // Appends the values as JSON, so that the expected texts show both the key and what was filled
  // in.
  const t = (key: string, values?: object) => key + (values ? JSON.stringify(values) : '');
  // Both clocks started at the same moment but are filed under different days. The message must
  // name the 5th and the 12th, so it goes by `queryDate`.
  const running = [workDay({ startDate: at('08:00') }), workDay({ startDate: at('08:00'), queryDate: '2024-03-12' })];
  const opened: WorkDay[][] = [];

  expect(hasActiveWorkDayTimers([workDay()], alert, t)).toBe(false);
  expect(shown).toEqual([]);
  expect(hasActiveWorkDayTimers([workDay(), ...running], alert, t, (list) => opened.push(list))).toBe(true);
  const [title, message, buttons] = shown[0] ?? [];
  expect([title, message]).toEqual([
    'work_day:active_timer_error_title_plural',
    'work_day:active_timer_error_message_plural{"daysString":"5th, 12th"}',
  ]);
  // The second button hands over the running work days alone, without the finished one that was in
  // the list.
  (buttons as AlertButton[])[1]?.onPress?.();
  expect(opened).toEqual([running]);

  // One timer takes the singular texts. Without a callback there is nothing to open, and the
  // dialog gets no buttons of its own.
  hasActiveWorkDayTimers(running.slice(1), alert, t);
  expect(shown[1]).toEqual([
    'work_day:active_timer_error_title',
    'work_day:active_timer_error_message{"daysString":"12th"}',
    undefined,
  ]);
});

// The columns are the day entered, the time now, the end and the question expected. An end at
// 22:00 is 6 hours 50 minutes ahead of 15:10 and is asked about, while 16:00 seen from 14:30 is
// only 90 minutes ahead and passes.
test.each([
  ['the next day', '2024-03-06', '02:20', '16:00', 'sure_future_date'],
  ['the evening to come, entered after midnight', '2024-03-05', '02:20', '23:00', 'sure_hours_ahead'],
  ['the evening to come, entered on the afternoon after another', '2024-03-05', '15:10', '22:00', 'sure_hours_ahead'],
  ['the day to come, entered on the morning after another', '2024-03-05', '06:50', '16:00', 'sure_hours_ahead'],
  ['that day, without its times', '2024-03-05', '09:00', null, 'sure_hours_ahead'],
  ['a day, without its times, that may be over', '2024-03-05', '13:10', null, undefined],
  ['a day that is nearly over', '2024-03-05', '14:30', '16:00', undefined],
])('new hours of %s', async (_, date, now, end, question) => {
  // A text without an offset is read as local time, so the present and the end agree in whatever
  // zone the test runs.
  const local = (time: string) => `2024-03-05T${time}`;
  // Only `Date` is replaced. Real timers keep running, so nothing that is awaited can hang on a
  // stopped clock.
  vi.useFakeTimers({ now: new Date(local(now)), toFake: ['Date'] });
  // Registered before the first check, so the real clock returns even when one fails.
  onTestFinished(() => void vi.useRealTimers());
  const press = vi.fn((_title: string, _message: string, buttons?: AlertButton[]) => buttons?.[0]?.onPress?.());
  const hours = { date, endTime: end && local(end), duration: 8 * HOUR_MS };
  const worked = { ...hours, date: '2024-03-04', endTime: '2024-03-04T16:00' };
  // Whoever corrects hours is asked when they come to lie ahead.
  for (const [previous, isAsked] of [
    [undefined, true],
    [worked, true],
    [hours, false],
  ] as const) {
    // Forgets the calls of the round before but keeps the implementation. Otherwise `lastCall`
    // would still hold the earlier question when none is asked.
    press.mockClear();
    await confirmFutureWorkDaySubmit(press, (key) => key, hours, previous);
    expect(press.mock.lastCall?.[1]).toBe(isAsked && question ? `work_day:${question}` : undefined);
  }
});

/**
 * A clock started at 10:00 and ended at 11:00: the index fills the second digit of the hour.
 */
const visit = (['startingTimer', 'endingTimer'] as const).map((event, index) => ({
  event,
  clock: 'phone',
  employeeId: 'e1',
  time: at(`1${index}:00`),
  timestamp: Date.parse(at(`1${index}:00`)),
  deviceInfo: null,
}));

// The columns are the button pressed, the result, the fields of the record and the question. Hours
// from 10:30 to 11:30 overlap the clocked 10:00 to 11:00 and bring the stronger question; 17:00 to
// 18:00 do not.
test.each([
  ['common:no', false, {}, 'sure_delete_work_day'],
  ['common:yes', true, {}, 'sure_delete_work_day'],
  ['common:yes', true, { startDate: '2024-03-05T12:30:00+00:00', duration: 0 }, 'sure_delete_work_day'],
  // The clock was started on a day that has hours.
  ['common:yes', true, { startDate: '2024-03-05T12:30:00+00:00' }, 'delete_running'],
  ['common:yes', true, { paid: '2024-03-06' }, 'delete_paid'],
  // A phone without a signal has brought them later.
  ['common:yes', true, { editHistory: visit }, 'delete_clocked'],
  ['common:yes', true, { editHistory: visit, startTime: at('10:30'), endTime: at('11:30') }, 'delete_clocked'],
  // Nobody has ended that clock.
  ['common:yes', true, { editHistory: visit.slice(0, 1) }, 'sure_delete_work_day'],
  // That has come back since they were corrected to others.
  ['common:yes', true, { editHistory: visit, startTime: at('17:00'), endTime: at('18:00') }, 'sure_delete_work_day'],
  // Typed hours have cut it off from a clock.
  ['common:yes', true, { editHistory: visit, timerStart: at('10:00') }, 'sure_delete_work_day'],
])('deleting a work day: %s', async (answer, confirmed, fields, question) => {
  const asked: string[] = [];
  const press = (_title: string, message: string, buttons: AlertButton[] = []) => {
    asked.push(message);
    // The translator returns its key, so a button is found by the key of its text.
    buttons.find(({ text }) => text === answer)?.onPress?.();
  };
  // An hour is the default here, and the row with a duration of 0 overrides it because its fields
  // come later.
  expect(await confirmWorkDayDelete(press, (key) => key, workDay({ duration: HOUR_MS, ...fields }))).toBe(confirmed);
  // Comparing the whole list also proves that one question is asked, not two in a row.
  expect(asked).toEqual([`work_day:${question}`]);
});

test('sections come newest day first and keep the order within a day', () => {
  // The index becomes the id, so days 0 and 2 share a date and their order can be checked.
  const days = ['2024-03-04', '2024-03-05', '2024-03-04'].map((queryDate, index) =>
    workDay({ id: String(index), queryDate }),
  );
  const sections = buildWorkDaySections(days).map(({ title, data }) => [title, data.map(({ id }) => id)]);
  expect(sections).toEqual([
    ['2024-03-05', ['1']],
    ['2024-03-04', ['0', '2']],
  ]);
});

test('totals count by day, then by start; a work day without times keeps its place', () => {
  const days = [
    workDay({ id: 'later', queryDate: '2024-03-06' }),
    workDay({ id: 'nine', startTime: '2024-03-05T09:00:00-05:00' }),
    // An hour earlier, though its text is greater.
    workDay({ id: 'eight', startTime: '2024-03-05T13:00:00+00:00' }),
    workDay({ id: 'entered' }),
    workDay({ id: 'ten', timerStart: '2024-03-05T15:00:00+00:00' }),
  ];
  // In UTC the three starts are 13:00, 14:00 and 15:00, the last taken from `timerStart`. The
  // later day stays behind even the one without times.
  expect(days.sort(sortWorkDays).map(({ id }) => id)).toEqual(['eight', 'nine', 'ten', 'entered', 'later']);
});

test('notes are read in their older form too', () => {
  const image = { id: 'i', uri: 'https://a/b', width: 1, height: 1, type: 'image' } as const;
  // The last note holds its image as a single object instead of a list, and that must count as
  // content.
  const notes = [
    { id: 'empty', text: '', media: [] },
    { id: 'text', text: 'Done' },
    { id: 'image', text: '', media: image },
  ];
  expect(getWorkDayNotes('Late')).toMatchObject([{ text: 'Late', assignedEmployees: [] }]);
  expect(getWorkDayNotes(null)).toEqual([]);
  expect(getWorkDayNotesWithContent(notes).map(({ id }) => id)).toEqual(['text', 'image']);
});

test('texts of analytics events', () => {
  const timed = workDay({ startTime: at('09:05'), endTime: at('17:00') });
  // From 09:05 to 17:00 is 7 hours 55 minutes, which the text rounds to 8 hours.
  expect([workDayStartTime(timed), workDayLength(timed)]).toEqual(['09:05 am', '8 hours']);
  expect(workDayLength(workDay())).toBe('a few seconds');
});
