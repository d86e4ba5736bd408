import { addDays, HOUR_MS } from '@/domain/dates/dates';
import { NO_COMPANY } from '@/domain/records/company';
import type { WorkDayTask } from '@/domain/records/task';
import { openTaskForm } from '../editors/taskForm';
import { findLevels, smoothPath } from './chartGeometry';
import { makeDateGroups, sumChartValues } from './chartValues';
import { getDateRangeByFilter } from './filters';

test.each([
  ['today', '2024-03-31', '2024-03-31'],
  ['last7', '2024-03-24', '2024-03-30'],
  ['last90', '2024-01-01', '2024-03-30'],
  ['lastWeek', '2024-03-24', '2024-03-30'],
  ['lastMonth', '2024-02-01', '2024-02-29'],
] as const)('%s on Sunday, 31 March', (filter, start, end) => {
  expect(getDateRangeByFilter(filter, '2024-03-31')).toEqual({ start, end });
});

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

test.each<[Partial<WorkDayTask>, number, number | undefined]>([
  [{ baseWageModifierValue: '3' }, 40, undefined],
  [{ modifiesBaseWage: true, baseWageModifierValue: '1.5', billable: true, billableRate: '50' }, 60, 100],
  [{ modifiesBaseWage: true, baseWageModifierType: 'flatAmount', baseWageModifierValue: '5' }, 50, undefined],
  [{ modifiesBaseWage: true, baseWageModifierType: 'fixed', baseWageModifierValue: '5' }, 10, undefined],
  [{ billable: true, billableRate: '1.5', billableRateModifierType: 'percent' }, 40, 60],
])('two hours at a wage of 20 on the last of nine days, under %j', (rates, cost, billed) => {
  const runs = ['paint', 'gone'].map((taskId) => ({
    id: taskId,
    taskId,
    duration: 2 * HOUR_MS,
    startTime: '',
    endTime: '',
  }));
  const values = sumChartValues({
    workDays: [{ id: 'a', employeeID: 'ann', date: '', queryDate: '2024-03-09', duration: 0, tasks: runs }],
    range: { start: '2024-03-01', end: '2024-03-09' },
    taskFilter: '',
    tasks: new Map([['paint', openTaskForm(rates, [])]]),
    employees: { ann: { id: 'ann', name: 'Ann', wage: '20' } },
    company: NO_COMPANY,
  });
  expect([...values.duration]).toEqual([['paint', [0, 0, 0, 0, 2]]]);
  expect([values.laborCost.get('paint')?.[4], values.billableCost.get('paint')?.[4]]).toEqual([cost, billed]);
});

test('the axis is round and holds the highest value; a line does not swing below its points', () => {
  expect([0, 128.5, 4000].map((max) => findLevels(max).at(-1))).toEqual([4, 160, 4000]);
  const path = smoothPath([0, 90, 100, 100, 10].map((y, x) => ({ x, y })));
  const heights = path.split(/[MC ]/).filter((_, index) => index > 0 && index % 2 === 0);
  expect(Math.max(...heights.map(Number))).toBe(100);
});
