/*
 * Runs whole counts on small records and compares hours and costs, mostly by category and rate.
 * Helpers build work days, task runs and leave requests from a few values; calculate adds a
 * default company, staff and task, and summarize flattens the breakdowns into lines that can be
 * checked by hand. The fixtures are shared between tests, so variants are made by spreading them
 * into new objects, not by changing them. Splitting at midnight and merging are tested through the
 * same counts.
 */
import { HOUR_MS } from '../dates/dates';
import type { Company } from '../records/company';
import type { Holiday } from '../records/holiday';
import type { Employee } from '../records/people';
import type { WorkDayTask } from '../records/task';
import type { TimeOffRequest } from '../records/timeOff';
import type { TotalsData } from '../records/totals';
import type { WorkDay } from '../records/workDay';
import { splitOvernightShift } from '../workDays/splitOvernightShift';
import { calculateWorkDayTotals, type WorkDayTotalsInput } from './calculateWorkDayTotals';
import { makeDefaultTotalsData, mergePartialTotals } from './merge';

/**
 * The owner has no entry among the employees: the id 'owner' is resolved from the company, with a
 * wage of 50 and the role 'boss'. Overtime, premiums and paid breaks are absent here, so a test
 * that needs them adds its own.
 */
const company: Company = {
  pin: 'owner',
  owner: 'owner',
  name: 'Company',
  roleId: 'boss',
  ownerWage: '50',
  payPeriod: 'weekly',
  cutOffs: ['6'],
  premiumsWithOvertime: true,
  premiumsWithStat: true,
};
const weeklyOvertime = { enabled: true, type: 'weekly', cutOffHours: 40, percentIncrease: 1.5 } as const;
const dailyOvertime = { enabled: true, type: 'daily', cutOffHours: 8, percentIncrease: 1.5 } as const;
const allPaid = { enabled: true, allPaid: true, durationMins: '' };
/**
 * Ana's wage of 20 is the base of most expected costs. Ben has no wage, so his hours cost 0 and
 * set wageNotSet, and his 7.5 regular hours matter for leave in days.
 */
const employees: Record<string, Employee> = {
  ana: { id: 'ana', name: 'Ana', wage: '20', roleId: 'crew' },
  ben: { id: 'ben', name: 'Ben', wage: '', regularWorkDay: 7.5 },
};
/**
 * The fixed modifier replaces the wage: an hour of painting costs 30 whatever the person earns,
 * and 45 are billed for it.
 */
const painting: WorkDayTask = {
  id: 'painting',
  title: 'Painting',
  description: '',
  color: '',
  billable: true,
  billableRate: '45',
  modifiesBaseWage: true,
  baseWageModifierType: 'fixed',
  baseWageModifierValue: '30',
};

function calculate(data: WorkDay[], input: Partial<WorkDayTotalsInput> = {}): TotalsData {
  // The input is spread last, so a test can replace the company, the employees or the tasks, each
  // as a whole.
  return calculateWorkDayTotals({ data, company, employees, workDayTasksCache: { painting }, ...input });
}

/** A work day in March 2024, timed when the clock times are given, else of so many hours. */
function makeWorkDay(
  date: number,
  time: [start: string, end: string] | number,
  fields: Partial<WorkDay> = {},
): WorkDay {
  const day = `2024-03-${String(date).padStart(2, '0')}`;
  // A clock of at most five characters gets the day and the offset -05:00. Longer text is taken as
  // a full instant, which is how a shift ends on the next day or under another offset.
  const timed =
    typeof time === 'number' ? null : time.map((clock) => (clock.length > 5 ? clock : `${day}T${clock}:00-05:00`));
  // The length is elapsed time between two instants, so a change of clocks is included. The lunch
  // is taken off below: 08:00 to 16:30 with 30 minutes gives a duration of 8 hours. Fields are
  // spread last and can override even that.
  const length = timed ? Date.parse(timed[1] ?? '') - Date.parse(timed[0] ?? '') : Number(time) * HOUR_MS;
  return {
    id: `${fields.employeeID ?? 'ana'}-${date}`,
    employeeID: 'ana',
    date: day,
    queryDate: day,
    duration: length - Number(fields.lunchTime ?? 0) * 60_000,
    startTime: timed?.[0],
    endTime: timed?.[1],
    ...fields,
  };
}

/**
 * The hours are not derived from the times. They matter on days without clock times; on a timed
 * day the start and end decide, whatever the duration says.
 */
function makeRun(start: string, end: string, hours = 2) {
  return { id: start, taskId: 'painting', duration: hours * HOUR_MS, startTime: start, endTime: end };
}

/** Hours and costs by category and rate. */
function summarize({ breakdowns = {} }: TotalsData): Record<string, [hours: number, cost: number]> {
  // Costs are rounded to six decimals, so that floating-point remainders do not break the
  // comparisons.
  return Object.fromEntries(
    Object.entries(breakdowns).flatMap(([category, rates]) =>
      Object.entries(rates).map(([rate, { duration, cost }]) => [
        `${category} ${rate}`,
        [duration / HOUR_MS, Number(cost.toFixed(6))],
      ]),
    ),
  );
}

test('no records give the empty totals', () => {
  expect(calculate([], { dateRange: { start: '2024-03-01', end: '2024-03-31' } })).toEqual(makeDefaultTotalsData());
});

test('a week with paid breaks: what they take beyond 40 hours is overtime', () => {
  // Each day has 8 worked hours and a paid break of 0.5, together 42.5 in the week. The first 40
  // cost 800 and the other 2.5 cost 75 at 30. The days are passed in reverse to show that they are
  // sorted before overtime is counted, and workDays comes out in date order.
  const week = [11, 12, 13, 14, 15].map((date) => makeWorkDay(date, ['08:00', '16:30'], { lunchTime: '30' }));
  const totals = calculate(week.toReversed(), {
    company: { ...company, overtimeSettings: weeklyOvertime, paidBreaks: allPaid },
  });
  expect(summarize(totals)).toEqual({ 'regular 20': [40, 800], 'overtime 30': [2.5, 75] });
  expect(totals).toMatchObject({ duration: 42.5 * HOUR_MS, cost: 875, paidBreakDuration: 2.5 * HOUR_MS });
  expect(totals.workDays).toEqual(['ana-11', 'ana-12', 'ana-13', 'ana-14', 'ana-15']);
});

test('a night shift with a premium and daily overtime', () => {
  // The shift lasts 10 hours and 9.5 without the break, so 1.5 are past the daily 8. The premium
  // cuts it at 22:00 into 2 and 8 hours, and 15 minutes of the break fall on each piece. That
  // leaves 1.75 hours at 20 and 7.75 with the premium, the last 1.5 of them as overtime at 20 + 2
  // + 10 = 32.
  const shift = makeWorkDay(12, ['20:00', '2024-03-13T06:00:00-05:00'], { lunchTime: '30' });
  const shiftPremiums = [{ startTime: '22:00:00', endTime: '06:00:00', percentIncrease: '10' }];
  const totals = calculate([shift], { company: { ...company, overtimeSettings: dailyOvertime, shiftPremiums } });
  expect(summarize(totals)).toEqual({
    'regular 20': [1.75, 35],
    'regular 22': [6.25, 137.5],
    'overtime 32': [1.5, 48],
  });
  expect(totals.cost).toBeCloseTo(220.5);
});

test('days of the week before the range count toward its overtime only', () => {
  // Monday to Friday fill the 40 hours, so Saturday's 5 are overtime at 30. The earlier days go
  // through the overtime count alone and therefore add no hours or cost of their own.
  const startOfWeekData = [11, 12, 13, 14, 15].map((date) => makeWorkDay(date, ['08:00', '16:00']));
  const settings = { overtimeSettings: weeklyOvertime, cutOffs: [15, 'LAST_DAY'] };
  const saturday = [makeWorkDay(16, ['08:00', '13:00'])];
  const inTwiceMonthly = calculate(saturday, {
    startOfWeekData,
    company: { ...company, ...settings, payPeriod: 'twiceMonthly' },
  });
  expect(summarize(inTwiceMonthly)).toEqual({ 'overtime 30': [5, 150] });
  // A weekly pay period is the work week itself.
  const inWeekly = calculate(saturday, { startOfWeekData, company: { ...company, overtimeSettings: weeklyOvertime } });
  expect(summarize(inWeekly)).toEqual({ 'regular 20': [5, 100] });
});

const nights = { startTime: '22:00:00', endTime: '06:00:00', percentIncrease: 10 };
const sundays = { ...dailyOvertime, days: [0] };
/**
 * This shift runs from Sunday into Monday and spans 12 hours. Its one-hour break leaves 11 when
 * unpaid; when paid, the hours in the expected values add up to 12 again.
 */
const longSunday = makeWorkDay(17, ['14:00', '2024-03-18T02:00:00-05:00'], { lunchTime: '60' });
/**
 * From 22:00 at -05:00 to 06:00 at -04:00 only 7 hours pass: 2 before midnight and 5 on Sunday. A
 * premium from 00:00 to 04:00 covers 3 real hours, since the hour after 02:00 does not exist.
 */
const springNight = makeWorkDay(9, ['22:00', '2024-03-10T06:00:00-04:00']);
/**
 * Here 9 hours pass, 2 before midnight and 7 on Sunday, because one hour occurs twice. The record
 * keeps its date in March; just the times lie in November.
 */
const autumnNight = makeWorkDay(9, ['2024-11-02T22:00:00-04:00', '2024-11-03T06:00:00-05:00']);

// Each row replaces some company settings for one shift. The Friday rows end exactly at 00:00 on
// Saturday: that instant already belongs to the next weekday, but no time is worked on it, so the
// Saturday premium must not apply.
test.each<[string, WorkDay, Partial<Company>, ReturnType<typeof summarize>]>([
  ['an unpaid break is no overtime', longSunday, { overtimeSettings: sundays }, { 'overtime 30': [11, 330] }],
  [
    'nor is it past a weekly cut-off',
    longSunday,
    { overtimeSettings: { ...sundays, type: 'weekly', cutOffHours: 0 } },
    { 'overtime 30': [11, 330] },
  ],
  [
    'a paid break past the cut-off is',
    longSunday,
    { overtimeSettings: sundays, paidBreaks: allPaid },
    { 'regular 20': [0.5, 10], 'overtime 30': [11.5, 345] },
  ],
  ['clocks go back within a premium', autumnNight, { shiftPremiums: [nights] }, { 'regular 22': [9, 198] }],
  [
    'clocks go forward within a premium',
    springNight,
    { shiftPremiums: [{ ...nights, startTime: '00:00:00', endTime: '04:00:00' }] },
    { 'regular 20': [4, 80], 'regular 22': [3, 66] },
  ],
  [
    'clocks go forward on an overtime weekday',
    springNight,
    { overtimeSettings: sundays },
    { 'regular 20': [2, 40], 'overtime 30': [5, 150] },
  ],
  [
    'clocks go back on a weekday with a premium',
    autumnNight,
    { shiftPremiums: [{ days: [0], percentIncrease: 10 }] },
    { 'regular 20': [2, 40], 'regular 22': [7, 154] },
  ],
  [
    'a Friday that ends at midnight has no premium of Saturday evening',
    makeWorkDay(15, ['16:00', '2024-03-16T00:00:00-05:00']),
    { shiftPremiums: [{ startTime: '20:00:00', endTime: '24:00:00', days: [6], percentIncrease: 10 }] },
    { 'regular 20': [8, 160] },
  ],
  [
    'nor has it with a link to another half that somebody has added past the app',
    makeWorkDay(15, ['16:00', '2024-03-16T00:00:00-05:00'], { overnightEndId: 'none' }),
    { shiftPremiums: [{ startTime: '20:00:00', endTime: '24:00:00', days: [6], percentIncrease: 10 }] },
    { 'regular 20': [8, 160] },
  ],
])('over midnight: %s', (_, shift, settings, expected) => {
  expect(summarize(calculate([shift], { company: { ...company, ...settings } }))).toEqual(expected);
});

test('weekend overtime by the day of the start counts a night as one, also when it is split at midnight', () => {
  const overtimeSettings = { ...dailyOvertime, days: [0, 6], applyShiftStartDay: true };
  // The halves are counted in one call, and the second begins on another weekday than the shift
  // did. It has to be judged by the day on which the first half started.
  const count = (night: WorkDay) =>
    summarize(calculate(splitOvernightShift(night), { company: { ...company, overtimeSettings } }));
  const friday = makeWorkDay(15, ['22:00', '2024-03-16T06:00:00-05:00']);
  const sunday = makeWorkDay(17, ['22:00', '2024-03-18T06:00:00-05:00']);
  const run = makeRun('2024-03-18T01:00:00-05:00', '2024-03-18T03:00:00-05:00');
  // Six of Friday's hours fall on Saturday and stay regular, while six of Sunday's fall on Monday
  // and stay overtime. Painting from 01:00 to 03:00 then moves 2 hours from 30 to 30 × 1.5 = 45.
  expect(count(friday)).toEqual({ 'regular 20': [8, 160] });
  expect(count(sunday)).toEqual({ 'overtime 30': [8, 240] });
  expect(count({ ...sunday, tasks: [run] })).toEqual({ 'overtime 30': [6, 180], 'overtime 45': [2, 90] });
});

const breakOverMidnight = { startTime: '2024-03-12T23:30:00-05:00', endTime: '2024-03-13T00:30:00-05:00' };

test.each([
  ['an even night', '22:00', '2024-03-13T06:00:00-05:00', { lunchTime: '60' }],
  ['a night with a break below the limit', '22:00', '2024-03-13T06:00:00-05:00', { lunchTime: '20' }],
  ['a start shortly before midnight', '23:50', '2024-03-13T08:00:00-05:00', { lunchTime: '60' }],
  ['an end shortly after midnight', '16:00', '2024-03-13T00:20:00-05:00', { lunchTime: '60' }],
  [
    'a night with a break over midnight',
    '22:00',
    '2024-03-13T06:00:00-05:00',
    { lunchTime: '60', breaks: [breakOverMidnight] },
  ],
])('%s has one limit of paid break minutes, also when it is split', (_, start, end, lunch) => {
  const night = makeWorkDay(12, [start, end], lunch);
  // The limit of 30 minutes belongs to the night, not to the record. If each half had a limit of
  // its own, a break of 60 minutes divided between them could be paid in full.
  const settings = { ...company, paidBreaks: { enabled: true, allPaid: false, durationMins: '30' } };
  const count = (data: WorkDay[]) => calculate(data, { company: settings });
  const whole = count([night]);
  const halves = splitOvernightShift(night);
  expect(count(halves).duration).toBe(whole.duration);
  // A period may end between the halves.
  expect(halves.reduce((sum, half) => sum + (count([half]).duration ?? 0), 0)).toBe(whole.duration);
});

test('a running clock is paid nothing so far, neither its break nor a task that has ended', () => {
  const startTime = '2024-03-12T07:00:00-05:00';
  // A startDate with a duration of 0 makes cutByTasks return early with one segment of no hours
  // and no breaks. Otherwise the 30 paid minutes would already cost 10, before the hours they
  // belong to are known.
  const running = { startDate: startTime, startTime, duration: 0, lunchTime: '30' };
  const settings = { company: { ...company, paidBreaks: allPaid } };
  const tasks = [makeRun(startTime, '2024-03-12T09:00:00-05:00')];
  for (const clock of [running, { ...running, tasks }]) {
    const { duration = 0, cost = 0 } = calculate([makeWorkDay(12, 0, clock)], settings);
    expect([duration, cost]).toEqual([0, 0]);
  }
});

test('a day of hours that is clocked into again counts those it has, with their tasks', () => {
  const tasks = [
    makeRun('2024-03-12T07:00:00-05:00', '2024-03-12T09:00:00-05:00'),
    makeRun('2024-03-12T14:00:00-05:00', '2024-03-12T15:00:00-05:00', 1),
  ];
  // The day keeps 3 hours from before and its clock runs since 14:00. The run that starts at that
  // very moment is left out, as a run has to begin earlier to count. So 2 hours go to painting and
  // 1 is left at 20.
  const again = makeWorkDay(12, 3, { startDate: '2024-03-12T14:00:00-05:00', tasks });
  expect(summarize(calculate([again]))).toEqual({ 'regular 20': [1, 20], 'regular 30': [2, 60] });
});

/**
 * Without its own wage the task keeps the rate of 20, so differences in cost come from premiums,
 * and task time shares a breakdown entry with other time.
 */
const plainTasks = { painting: { ...painting, modifiesBaseWage: false } };

test('a night that is split at midnight keeps the premium of the weekday on which it ends', () => {
  // The premium is limited to Saturday, yet the 2 hours before midnight get it too: 8 × 22 = 176.
  const settings = { company: { ...company, shiftPremiums: [{ ...nights, days: [6] }] } };
  const friday = makeWorkDay(15, ['22:00', '2024-03-16T06:00:00-05:00']);
  expect(calculate(splitOvernightShift(friday), settings).cost).toBe(176);
});

test('a task after midnight keeps the premium of the weekday on which the shift began', () => {
  const end = '2024-03-16T06:00:00-05:00';
  const friday = makeWorkDay(15, ['22:00', end], { tasks: [makeRun('2024-03-16T01:00:00-05:00', end)] });
  // The run lies entirely on Saturday. Friday, on which the shift began, gives 8 × 22 = 176;
  // Thursday matches neither day and leaves 8 × 20 = 160.
  const cost = (days: number[]) =>
    calculate([friday], {
      company: { ...company, shiftPremiums: [{ ...nights, days }] },
      workDayTasksCache: plainTasks,
    }).cost;
  expect([cost([5]), cost([4])]).toEqual([176, 160]);
});

test("a colleague's day without times does not change which hours are overtime", () => {
  // The early shift must be counted first: 4 hours at 20, then 4 of painting at 30 and 4 as
  // overtime at 45, together 80 + 120 + 180 = 380. In the order given, the early hours would be
  // the overtime instead and the sum 360. Ben's day has no times to compare by and must not
  // disturb that order.
  const tasks = [makeRun('2024-03-12T14:00:00-05:00', '2024-03-12T22:00:00-05:00')];
  const data = [
    makeWorkDay(12, ['14:00', '22:00'], { tasks }),
    makeWorkDay(12, 8, { employeeID: 'ben' }),
    makeWorkDay(12, ['06:00', '10:00'], { id: 'early' }),
  ];
  expect(calculate(data, { company: { ...company, overtimeSettings: dailyOvertime } }).cost).toBe(380);
});

test('break minutes that do not divide among the pieces still add up', () => {
  // The premium cuts the shift into three pieces, and 20 minutes do not divide evenly by three.
  // The sums must still be exact: 720 - 20 = 700 minutes unpaid, and the full 12 hours when the
  // break is paid.
  const shift = makeWorkDay(12, ['06:00', '18:00'], { lunchTime: '20' });
  const shiftPremiums = [{ ...nights, startTime: '10:00:00', endTime: '14:00:00' }];
  const duration = (paidBreaks?: Company['paidBreaks']) =>
    calculate([shift], { company: { ...company, shiftPremiums, paidBreaks } }).duration;
  expect([duration(), duration(allPaid)]).toEqual([700 * 60_000, 12 * HOUR_MS]);
});

test('task runs cut a timed work day, and break minutes fall on the rest', () => {
  // The end is written in another date format but means 12:00 at -05:00. The two pieces around the
  // task share the lunch, 15 minutes each, so 7.5 worked hours split into 5.5 at 20 and 2 at 30.
  const tasks = [makeRun('2024-03-12T10:00:00-05:00', 'Tue Mar 12 2024 12:00:00 GMT-0500')];
  const totals = calculate([makeWorkDay(12, ['08:00', '16:00'], { lunchTime: '30', tasks })], {
    showWorkDayTotals: true,
  });
  expect(summarize(totals)).toEqual({ 'regular 20': [5.5, 110], 'regular 30': [2, 60] });
  expect(totals).toMatchObject({ billableDuration: 2 * HOUR_MS, billableCost: 90 });
  expect(totals.taskTotals?.painting).toMatchObject({ cost: 60, employeeTotals: { ana: { cost: 60 } } });
  expect(totals.employeeTotals?.ana?.taskTotals?.painting?.cost).toBe(60);
  // The pieces are in the order of the clock, and the times of the task's end and the next start
  // come out in one format.
  const pieces = totals.workDayTotals?.['2024-03-12']?.['ana-12']?.map(({ workDayData }) => workDayData);
  expect(pieces).toMatchObject([
    { startTime: '2024-03-12T08:00:00-05:00', lunchTime: '15', taskId: null, billableRate: null, laborRate: '20' },
    { startTime: '2024-03-12T10:00:00-05:00', lunchTime: '0', taskId: 'painting', billableRate: '45', laborRate: '30' },
    { startTime: '2024-03-12T12:00:00-05:00', lunchTime: '15', taskId: null, endTime: '2024-03-12T16:00:00-05:00' },
  ]);
});

// The break is taken from time without a task first. A task from 08:15 leaves 15 such minutes,
// which the break uses up, and its other 15 come off the task: 7.75 - 0.25 = 7.5. From 09:00 the
// free hour can take all 30 minutes.
test.each([
  ['08:00', { 'regular 30': [7.5, 225] }],
  ['08:15', { 'regular 30': [7.5, 225] }],
  ['09:00', { 'regular 20': [0.5, 10], 'regular 30': [7, 210] }],
])('a task from %s to the end of the shift does not make its break paid', (start, expected) => {
  const tasks = [makeRun(`2024-03-12T${start}:00-05:00`, '2024-03-12T16:00:00-05:00')];
  expect(summarize(calculate([makeWorkDay(12, ['08:00', '16:00'], { lunchTime: '30', tasks })]))).toEqual(expected);
});

test('task runs take their durations out of an untimed work day, and no more than it has; those of unknown tasks none', () => {
  // A run whose task is not in the cache is dropped, and its 2 hours stay in the rest of the day:
  // 8 - 2 = 6 at 20. In the second count a run of 9 hours is cut to the 8 that the day has.
  const runs = [makeRun('', ''), { ...makeRun('', ''), taskId: 'deleted' }];
  expect(summarize(calculate([makeWorkDay(12, 8, { tasks: runs })]))).toEqual({
    'regular 20': [6, 120],
    'regular 30': [2, 60],
  });
  expect(summarize(calculate([makeWorkDay(12, 8, { tasks: [makeRun('', '', 9)] })]))).toEqual({
    'regular 30': [8, 240],
  });
});

test('time at one rate names a task only when all of it was spent on that task', () => {
  // Both days are paid at 20 and so land in one breakdown entry. Its taskId stays while the added
  // time agrees on it and becomes null as soon as time of another kind joins.
  const [plain, onTask] = [makeWorkDay(12, 8), makeWorkDay(13, 8, { tasks: [makeRun('', '', 8)] })];
  const taskOf = (data: WorkDay[]) =>
    calculate(data, { workDayTasksCache: plainTasks }).breakdowns?.regular?.['20']?.taskId;
  expect([taskOf([onTask]), taskOf([plain, onTask])]).toEqual(['painting', null]);
});

/**
 * Ana is listed twice, and her 5 and 3 hours are added up to 160. Ben gets a flat amount although
 * he has no wage, and 'gone' has no profile and is passed over.
 */
const holiday: Holiday = {
  date: '2024-03-12',
  title: 'Holiday',
  percentIncrease: 1.5,
  statPay: [
    { employeeId: 'ana', hours: '5' },
    { employeeId: 'ben', flatAmount: '100' },
    { employeeId: 'ana', hours: '3' },
    { employeeId: 'gone', flatAmount: '100' },
  ],
};
const march = { start: '2024-03-01', end: '2024-03-31' };

test('who is listed by a holiday and works on it is paid for both, without overtime', () => {
  // Ana's 9 holiday hours do not use up the limit of 8, so her next day stays regular. The owner
  // is not on the holiday's list and earns the plain 50 an hour on it. Stat cost is 270 for work
  // plus 260 for the day off.
  const data = [makeWorkDay(12, 9), makeWorkDay(13, 8), makeWorkDay(12, 2, { employeeID: 'owner' })];
  const totals = calculate(data, {
    company: { ...company, overtimeSettings: { ...weeklyOvertime, cutOffHours: 8 } },
    holidayCache: new Map([[holiday.date, holiday]]),
    dateRange: march,
    showHolidayTotals: true,
  });
  expect(summarize(totals.employeeTotals?.ana ?? {})).toEqual({
    'statWorked 30': [9, 270],
    'regular 20': [8, 160],
    'statOff 20': [0, 160],
  });
  expect(summarize(totals.employeeTotals?.owner ?? {})).toEqual({ 'regular 50': [2, 100] });
  expect(totals).toMatchObject({ statOffCost: 260, statCost: 530, statDuration: 9 * HOUR_MS, wageNotSet: true });
  expect(totals.holidayTotals?.['2024-03-12']?.employeeTotals?.ben?.cost).toBe(100);
});

test('a shift that ended before the earliest start costs nothing', () => {
  const breaks = [{ startTime: '2024-03-12T05:00:00-05:00', endTime: '2024-03-12T05:30:00-05:00' }];
  // The end lies before the start, so cutByTasks treats the day as empty and drops its lunch and
  // breaks. The two inputs check this on a holiday and on an ordinary day.
  const shift = makeWorkDay(12, ['08:00', '06:30'], { duration: 0, lunchTime: '30', breaks });
  const settings = { ...company, shiftPremiums: [nights], paidBreaks: allPaid };
  for (const input of [
    { company: settings, holidayCache: { [holiday.date]: holiday } },
    { company: { ...company, paidBreaks: allPaid } },
  ]) {
    expect(calculate([shift], input)).toMatchObject({ duration: 0, cost: 0 });
  }
});

test('a break is paid no longer than its shift lasted, whatever minutes were typed', () => {
  // These times are in order, so the day is not empty in spite of its duration of 0, and its break
  // is still paid. The 3000 minutes are held to the 8 hours between start and end.
  const shift = makeWorkDay(12, ['08:00', '16:00'], { duration: 0, lunchTime: '3000' });
  expect(calculate([shift], { company: { ...company, paidBreaks: allPaid } }).duration).toBe(8 * HOUR_MS);
});

test('a day that was corrected to no hours pays no task either', () => {
  // With neither times nor hours the day counts as empty, and the 8 hours of its run are ignored.
  expect(calculate([makeWorkDay(12, 0, { tasks: [makeRun('', '', 8)] })])).toMatchObject({ duration: 0, cost: 0 });
});

/**
 * The request is pending but needs no approval, so it counts by default. It takes one day with pay
 * and half a day without on 2024-03-14.
 */
function makeRequest(fields: Partial<TimeOffRequest>): TimeOffRequest {
  return {
    id: 'request',
    policy: 'vacation',
    note: '',
    days: ['2024-03-14'],
    spanOfDay: null,
    startDate: '2024-03-14',
    endDate: '2024-03-14',
    startTime: null,
    endTime: null,
    requiresApproval: false,
    approvalStatus: 'pending',
    approvalNote: '',
    submittedBy: 'ana',
    approvedBy: '',
    createdAt: 1,
    updatedAt: 1,
    balanceUsed: 1,
    dailyBalance: { '2024-03-14': { paid: 1, unpaid: 0.5 } },
    timeUnit: 'days',
    ...fields,
  };
}

// Expected hours are the balance times the length of a work day: 1 × 8 with pay, 0.5 × 8 without,
// and 8 × 20 = 160.
test.each<[string, Partial<TimeOffRequest>, paid: number, unpaid: number, cost: number]>([
  ['a day of somebody without a regular work day has 8 hours', {}, 8, 4, 160],
  ['a day of somebody with 7.5 regular hours has 7.5', { submittedBy: 'ben' }, 7.5, 3.75, 0],
  ['hours count as hours', { timeUnit: 'hours' }, 1, 0.5, 20],
  ['what waits for approval does not count', { requiresApproval: true }, 0, 0, 0],
  ['what is approved counts', { requiresApproval: true, approvalStatus: 'approved' }, 8, 4, 160],
  ['a day without a balance counts nothing', { dailyBalance: {} }, 0, 0, 0],
])('leave: %s', (_, fields, paid, unpaid, cost) => {
  const timeOffCache = { '2024-03-14': [makeRequest(fields)] };
  const totals = calculate([], { timeOffCache, dateRange: march });
  expect([totals.timeOffPaidDuration, totals.timeOffUnpaidDuration, totals.timeOffCost]).toEqual([
    paid * HOUR_MS,
    unpaid * HOUR_MS,
    cost,
  ]);
  // Leave without pay is not part of duration. The two counts after this one end before the range
  // is walked: one leaves out stat pay, the other has no range.
  expect(totals.duration).toBe(totals.timeOffPaidDuration);
  expect(calculate([], { timeOffCache, dateRange: march, excludeStatPay: true }).duration).toBe(0);
  expect(calculate([], { timeOffCache }).duration).toBe(0);
});

test.each([
  [8.2, 492],
  [1000, 24 * 60],
  [-8, 8 * 60],
])('a day of leave with %d regular hours has %d minutes', (regularWorkDay, minutes) => {
  const totals = calculate([], {
    employees: { ana: { id: 'ana', name: 'Ana', regularWorkDay } },
    timeOffCache: { '2024-03-14': [makeRequest({})] },
    dateRange: march,
  });
  expect(totals.duration).toBe(minutes * 60_000);
});

test('paid and unpaid parts add up to the whole', () => {
  // Work of 8 hours and leave of 8 hours are settled, 160 + 160 = 320, and 4 hours of work at 80
  // are not. That one part makes isPaid false for the whole.
  const paidDay = makeWorkDay(12, 8, { paid: '2024-03-31' });
  expect(calculate([paidDay])).toMatchObject({ isPaid: true, paidCost: 160, unpaidCost: 0 });
  const totals = calculate([paidDay, makeWorkDay(13, 4)], {
    timeOffCache: { '2024-03-14': [makeRequest({ paid: 'paid' })] },
    dateRange: march,
  });
  expect(totals).toMatchObject({ isPaid: false, duration: 20 * HOUR_MS, paidDuration: 16 * HOUR_MS });
  expect(totals).toMatchObject({ unpaidDuration: 4 * HOUR_MS, cost: 400, paidCost: 320, unpaidCost: 80 });
  expect(totals.paidBreakdowns?.regular?.['20']?.duration).toBe(8 * HOUR_MS);
  expect(totals.unpaidBreakdowns?.regular?.['20']?.duration).toBe(4 * HOUR_MS);
  // A holiday that was never paid to anybody says nothing about what is paid.
  expect(calculate([paidDay], { holidayCache: { '2024-03-20': holiday }, dateRange: march }).isPaid).toBe(true);
});

test('filters by role and by person reach work days, holidays and leave alike', () => {
  // 'gone' has hours and stat pay but no profile, so it is missing from the results even without a
  // filter.
  const data = ['ana', 'ben', 'owner', 'gone'].map((employeeID) => makeWorkDay(12, 8, { employeeID }));
  const input = {
    dateRange: march,
    holidayCache: { '2024-03-12': holiday },
    timeOffCache: { '2024-03-14': [makeRequest({}), makeRequest({ submittedBy: 'ben' })] },
  };
  const people = (filter: Partial<WorkDayTotalsInput>) =>
    Object.keys(calculate(data, { ...input, ...filter }).employeeTotals ?? {});
  expect(people({})).toEqual(['ana', 'ben', 'owner']);
  expect(people({ roleId: 'boss' })).toEqual(['owner']);
  expect(people({ employeeIds: ['ben'] })).toEqual(['ben']);
  // An empty list is still a filter, unlike null or a missing one.
  expect(people({ employeeIds: [] })).toEqual([]);
});

test('jobs and allocation are shown on request, whatever their ids', () => {
  // As an ordinary object key '__proto__' would reach the prototype that other objects share; the
  // last check on {} shows that it stays untouched. The second day has no job, and its allocation
  // is filed under 'none'.
  const data = [makeWorkDay(12, 8, { jobId: '__proto__' }), makeWorkDay(13, 2, { tasks: [makeRun('', '')] })];
  const totals = calculate(data, { showJobTotals: true, showWorkAllocation: true });
  expect(Object.keys(totals.jobTotals ?? {})).toEqual(['__proto__']);
  expect(totals.jobTotals?.['__proto__']?.employeeTotals?.ana?.duration).toBe(8 * HOUR_MS);
  expect(totals.workAllocation?.ana?.none?.painting?.duration).toBe(2 * HOUR_MS);
  expect({}).not.toHaveProperty('duration');
  expect(calculate(data)).not.toHaveProperty('jobTotals');
});

test('merging adds nested totals and leaves the contribution as it is', () => {
  const [first, second] = [calculate([makeWorkDay(12, 8)]), calculate([makeWorkDay(13, 2, { employeeID: 'ben' })])];
  const copy = structuredClone(second);
  const merged = mergePartialTotals(mergePartialTotals(makeDefaultTotalsData(), first), second);
  // Merging two separate counts must equal one count of both days, nested totals included. The
  // further merge then changes the target again: if it shared nested objects with the second
  // contribution, the copy would no longer match.
  expect(merged).toEqual(calculate([makeWorkDay(12, 8), makeWorkDay(13, 2, { employeeID: 'ben' })]));
  mergePartialTotals(merged, first);
  expect(second).toEqual(copy);
});
