import { PayPeriods } from '../constants';
import { addDays } from './dates';
import {
  decrementPayPeriod,
  findPayPeriodRange,
  getWorkWeekId,
  incrementDateRange,
  incrementPayPeriod,
} from './payPeriods';
import type { CutOffs } from '../records/dateRange';

const LAST = 'LAST_DAY';

test.each<[string, CutOffs, string, string, string]>([
  ['weekly', ['5'], '2024-03-13', '2024-03-09', '2024-03-15'],
  ['weekly', ['5'], '2024-03-15', '2024-03-09', '2024-03-15'],
  ['weekly', ['5'], '2024-03-16', '2024-03-16', '2024-03-22'],
  ['biWeekly', ['2024-01-05'], '2024-03-13', '2024-03-02', '2024-03-15'],
  ['biWeekly', ['2024-01-05'], '2024-03-18', '2024-03-16', '2024-03-29'],
  ['biWeekly', ['2024-01-05T23:00:00-11:00'], '2023-12-20', '2023-12-09', '2023-12-22'],
  ['twiceMonthly', [15, LAST], '2024-02-10', '2024-02-01', '2024-02-15'],
  ['twiceMonthly', [15, LAST], '2024-02-20', '2024-02-16', '2024-02-29'],
  ['twiceMonthly', [10, 25], '2024-03-05', '2024-02-26', '2024-03-10'],
  ['twiceMonthly', [10, 25], '2024-03-20', '2024-03-11', '2024-03-25'],
  ['twiceMonthly', [10, 25], '2024-03-28', '2024-03-26', '2024-04-10'],
  ['monthly', [14], '2024-03-15', '2024-02-16', '2024-03-15'],
  ['monthly', [14], '2024-03-16', '2024-03-16', '2024-04-15'],
  ['monthly', [LAST], '2024-02-10', '2024-02-01', '2024-02-29'],
  ['monthly', [27], '2023-02-10', '2023-01-29', '2023-02-28'],
  ['monthly', [27], '2023-03-10', '2023-03-01', '2023-03-28'],
  ['beforeEndOfMonth', [7], '2024-02-22', '2024-01-25', '2024-02-22'],
  ['beforeEndOfMonth', [7], '2024-02-23', '2024-02-23', '2024-03-24'],
  ['beforeEndOfMonth', [0], '2024-02-23', '2024-02-01', '2024-02-29'],
  ['fortnightly', [14], '2024-03-20', '2024-03-16', '2024-04-15'],
])('%s %j: %s lies in %s to %s', (kind, cutOffs, day, start, end) => {
  expect(findPayPeriodRange(day, kind, cutOffs)).toEqual({ start, end });
});

test('a company without cut-offs has no pay period', () => {
  expect(findPayPeriodRange('2024-03-13', 'monthly', undefined)).toEqual({ start: '', end: '' });
});

test('stepping covers every day once, there and back, over short Februaries too', () => {
  const settings: [PayPeriods, CutOffs][] = [
    ['weekly', ['0']],
    ['biWeekly', ['2024-01-05']],
    ['twiceMonthly', [15, 28]],
    ['twiceMonthly', [28, LAST]],
    ['monthly', [27]],
    ['monthly', [LAST]],
    ['beforeEndOfMonth', [14]],
  ];
  for (const [kind, cutOffs] of settings) {
    let range = findPayPeriodRange('2022-12-31', kind, cutOffs);
    for (let step = 0; step < 80; step++) {
      const next = incrementPayPeriod(range, kind, cutOffs);
      expect(next.start).toBe(addDays(range.end, 1));
      expect(next.end >= next.start).toBe(true);
      expect(decrementPayPeriod(next, kind, cutOffs)).toEqual(range);
      range = next;
    }
  }
  expect(incrementPayPeriod({ start: '2023-03-01', end: '2023-03-15' }, 'twiceMonthly', [15, 28])).toEqual({
    start: '2023-03-16',
    end: '2023-03-28',
  });
});

test('the monthly mode steps whole months whatever the pay period', () => {
  const range = { start: '2024-01-16', end: '2024-01-31' };
  expect(incrementDateRange(range, 'MONTHLY', 'twiceMonthly', [15, LAST])).toEqual({
    start: '2024-02-01',
    end: '2024-02-29',
  });
});

test.each<[PayPeriods, CutOffs, string, string]>([
  ['monthly', [14], '2024-03-13', '2024-03-10-2024-03-16'],
  ['weekly', ['5'], '2024-03-13', '2024-03-09-2024-03-15'],
  ['weekly', ['0'], '2024-03-13', '2024-03-11-2024-03-17'],
  ['biWeekly', ['2024-01-05'], '2024-03-18', '2024-03-16-2024-03-22'],
])('%s %j: the work week of %s is %s', (kind, cutOffs, day, id) => {
  expect(getWorkWeekId(kind, cutOffs, day)).toBe(id);
});
