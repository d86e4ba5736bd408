import type { Holiday } from '@/domain/records/holiday';
import { calculateWorkDayTotals } from '@/domain/totals/calculateWorkDayTotals';
import { HOUR_MS } from '@/domain/dates/dates';
import { isAllPaid } from './isAllPaid';

test('a holiday that is added to a paid period makes it due again', () => {
  const company = { pin: 'ann', owner: 'ann', name: 'Acme', ownerWage: '20' };
  const day = { date: '2024-03-12', queryDate: '2024-03-12', duration: HOUR_MS, paid: '2024-03-15' };
  const data = [{ id: 'a', employeeID: 'ann', ...day }];
  const holiday = {
    date: '2024-03-13',
    title: 'Day off',
    percentIncrease: 1,
    statPay: [{ employeeId: 'ann', hours: '8' }],
  };
  const period = {
    company,
    employees: {},
    workDayTasksCache: {},
    dateRange: { start: '2024-03-11', end: '2024-03-17' },
  };
  const isPaidWith = (holidayCache: Record<string, Holiday>) =>
    isAllPaid(calculateWorkDayTotals({ ...period, data, holidayCache }));
  expect(isPaidWith({})).toBe(true);
  expect(isPaidWith({ '2024-03-13': holiday })).toBe(false);
  expect(isPaidWith({ '2024-03-13': { ...holiday, paid: { ann: '2024-03-15' } } })).toBe(true);
});
