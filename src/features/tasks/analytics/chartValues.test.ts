/*
 * Checks the numbers behind the chart: the dates of the presets, the split into points, the hours
 * and costs by task, and the shape of axis and line. The pay cases run the real counting through
 * `count`, which sets up one employee, one known task and one work day. That day is the last of
 * nine, so its values land alone in the fifth and last group. Comparing `totals` with `chart`
 * shows where the two must agree and which pay rules the chart leaves out.
 */
import { addDays, HOUR_MS } from '@/domain/dates/dates';
import { type Company, NO_COMPANY } from '@/domain/records/company';
import type { Holiday } from '@/domain/records/holiday';
import type { WorkDayTask } from '@/domain/records/task';
import type { WorkDay } from '@/domain/records/workDay';
import { runInSlices } from '@/domain/utils/runInSlices';
import { openTaskForm } from '../editors/taskForm';
import { findLevels, smoothPath } from './chartGeometry';
import { countDateGroups, countTasks, getChartValues, makeDateGroups } from './chartValues';
import { DATA_FILTERS, getDateRangeByFilter } from './filters';

// The day is chosen for its edges. It is a Sunday, so the week before, Sunday to Saturday, has the
// same days as the last seven. A month earlier would be 31 February, which must still lead to
// February, here with 29 days. The 90 days are 31 + 29 + 30.
test.each([
  ['today', '2024-03-31', '2024-03-31'],
  ['last7', '2024-03-24', '2024-03-30'],
  ['last90', '2024-01-01', '2024-03-30'],
  ['lastWeek', '2024-03-24', '2024-03-30'],
  ['lastMonth', '2024-02-01', '2024-02-29'],
] as const)('%s on Sunday, 31 March', (filter, start, end) => {
  expect(getDateRangeByFilter(filter, '2024-03-31')).toEqual({ start, end });
});

// Nine days do not fit eight points of one day, so each point takes two and the fifth is left with
// one. 31 days take four each: seven full points make 28 and leave three. 90 take twelve each: 84
// and six.
test.each([
  [1, 1, 1],
  [8, 8, 1],
  [9, 5, 1],
  [31, 8, 3],
  [90, 8, 6],
])('%i days make %i points, the last of %i days', (days, points, last) => {
  const end = '2024-03-31';
  const groups = makeDateGroups({ start: addDays(end, 1 - days), end });
  expect([groups.length, groups.at(-1)]).toEqual([points, { start: addDays(end, 1 - last), end }]);
});

// Expected are labor cost and billed amount. The first modifier has no effect without its flag: 2
// × 20 = 40. Then the wage is multiplied (2 × 30), raised by 5 (2 × 25) or replaced by 5 (2 × 5).
// The last row bills the wage times 1.5: 2 × 30 = 60.
test.each<[Partial<WorkDayTask>, number, number]>([
  [{ baseWageModifierValue: '3' }, 40, 0],
  [{ modifiesBaseWage: true, baseWageModifierValue: '1.5', billable: true, billableRate: '50' }, 60, 100],
  [{ modifiesBaseWage: true, baseWageModifierType: 'flatAmount', baseWageModifierValue: '5' }, 50, 0],
  [{ modifiesBaseWage: true, baseWageModifierType: 'fixed', baseWageModifierValue: '5' }, 10, 0],
  [{ billable: true, billableRate: '1.5', billableRateModifierType: 'percent' }, 40, 60],
])('two hours at a wage of 20 on the last of nine days, under %j', async (rates, cost, billed) => {
  // Only "paint" is in the task cache. The run of "gone" must not get a line, nor add its two
  // hours to the other.
  const runs = ['paint', 'gone'].map((taskId) => ({
    id: taskId,
    taskId,
    duration: 2 * HOUR_MS,
    startTime: '',
    endTime: '',
  }));
  const { chart } = await count({ duration: 4 * HOUR_MS, tasks: runs }, rates);
  expect(getChartValues(chart, 'duration')).toEqual([['paint', [0, 0, 0, 0, 2]]]);
  const last = (measure: 'laborCost' | 'billableCost') => getChartValues(chart, measure)[0]?.[1][4];
  expect([last('laborCost'), last('billableCost')]).toEqual([cost, billed]);
});

const times = { startTime: '2024-03-09T08:00:00-05:00', endTime: '2024-03-09T16:00:00-05:00' };
const shift = { ...times, duration: 8 * HOUR_MS };
/**
 * One hour less than the shift between the same times, to match the 60 minutes of lunch.
 */
const lunch = { ...times, duration: 7 * HOUR_MS, lunchTime: '60' };
const paidBreaks = { enabled: true, allPaid: false, durationMins: '15' };
const holiday = { date: '2024-03-09', title: '', percentIncrease: 2, statPay: [{ employeeId: 'ann' }] };

// The third row expects 7 hours and a paid break of 15 minutes, thus 7.25. Premium and overtime
// are there to prove that they leave the chart's costs alone.
test.each<[string, Partial<WorkDay>, Partial<Company>, Holiday | undefined, hours: number]>([
  ['a clock that ran on until the next morning', shift, {}, undefined, 8],
  ['break minutes without times', lunch, {}, undefined, 7],
  [
    'a paid break, a premium and overtime',
    lunch,
    {
      paidBreaks,
      shiftPremiums: [{ startTime: '12:00', endTime: '20:00', percentIncrease: 10 }],
      overtimeSettings: { enabled: true, type: 'daily', cutOffHours: 5, percentIncrease: 1.5 },
    },
    undefined,
    7.25,
  ],
  ['a worked holiday, on which no break is paid', lunch, { paidBreaks }, holiday, 7],
])('the chart shows the hours of the totals, at plain rates: %s', async (_, workDay, company, worked, hours) => {
  // Runs from 08:00 to 06:30 the next day, far beyond the work day, so the expected hours can only
  // come from cutting it to the work day.
  const run = { id: 'run', taskId: 'paint', duration: 22.5 * HOUR_MS, ...times, endTime: '2024-03-10T06:30:00-05:00' };
  const task = { billable: true, billableRate: '50' };
  const { totals, chart } = await count({ ...workDay, tasks: [run] }, task, company, worked);
  // The labor cost is not compared here, since the totals follow the company's full pay rules and
  // the chart does not.
  expect(totals['paint']).toMatchObject({ duration: hours * HOUR_MS, billableCost: hours * 50 });
  const shown = DATA_FILTERS.map((measure) => getChartValues(chart, measure)[0]?.[1].at(-1));
  expect(shown).toEqual([hours, hours * 20, hours * 50]);
});

/** One day of Ann's, who earns 20 an hour: the last of nine. */
async function count(workDay: Partial<WorkDay>, task: Partial<WorkDayTask>, company = {}, holiday?: Holiday) {
  // `queryDate` places the day in its group. The spread comes last, so each case can set its own
  // duration and times.
  const workDays = [{ id: 'a', employeeID: 'ann', date: '', queryDate: '2024-03-09', duration: 0, ...workDay }];
  const rules = {
    company: { ...NO_COMPANY, ...company },
    employees: { ann: { id: 'ann', name: 'Ann', wage: '20' } },
    holidayCache: holiday && { [holiday.date]: holiday },
    workDayTasksCache: { paint: openTaskForm(task, []) },
  };
  // Drives the generator as the app does and resolves with its return value.
  const finish = <T>(steps: Generator<void, T>) => new Promise<T>((resolve) => runInSlices(steps, resolve));
  return {
    totals: await finish(countTasks(workDays, rules)),
    chart: await finish(countDateGroups(workDays, { start: '2024-03-01', end: '2024-03-09' }, rules)),
  };
}

// A highest value of 128.5 needs steps of at least 32.125; the next round step is 40, and four of
// them reach 160. Zero still gets an axis, up to 4.
test('the axis is round and holds the highest value; a line does not swing below its points', () => {
  expect([0, 128.5, 4000].map((max) => findLevels(max).at(-1))).toEqual([4, 160, 4000]);
  const path = smoothPath([0, 90, 100, 100, 10].map((y, x) => ({ x, y })));
  // The path alternates x and y after an empty first piece, so the even positions are the heights,
  // control points included.
  const heights = path.split(/[MC ]/).filter((_, index) => index > 0 && index % 2 === 0);
  // In SVG y grows downward, so the largest number is the lowest place. A control point above 100
  // would let the curve dip under its points.
  expect(Math.max(...heights.map(Number))).toBe(100);
});
