import { DateRangeModes, PayPeriods } from '@/domain/constants';
import { formatDateRange } from '@/domain/utils/format';
import { buildDatesFromRange, constructDateRanges, numberOfVisualDates } from './ranges';

const { monthly, payPeriod } = DateRangeModes;
const months = ['2023-12-01-2023-12-31', '2024-01-01-2024-01-31', '2024-02-01-2024-02-29'];

test.each([
  ['months', monthly, PayPeriods.WEEKLY, [2], months],
  ['months without cut-offs', payPeriod, PayPeriods.WEEKLY, undefined, months],
  ['months for an unknown kind', payPeriod, 'daily', [2], months],
  [
    'pay periods',
    payPeriod,
    PayPeriods.WEEKLY,
    [2],
    ['2024-01-24-2024-01-30', '2024-01-31-2024-02-06', '2024-02-07-2024-02-13'],
  ],
])('the ranges around 31 January are %s', (_, mode, kind, cutOffs, ranges) => {
  expect(constructDateRanges(kind, cutOffs, '2024-01-31', mode).map(formatDateRange)).toEqual(ranges);
});

test.each([
  { start: '2024-03-01', end: '2024-03-31', mode: monthly, first: '2024-02-25', cells: 42, fillers: 11, count: 36 },
  { start: '2026-02-01', end: '2026-02-28', mode: monthly, first: '2026-02-01', cells: 28, fillers: 0, count: 28 },
  { start: '2024-03-06', end: '2024-03-12', mode: payPeriod, first: '2024-03-06', cells: 7, fillers: 0, count: 7 },
  { start: '', end: '', mode: monthly, first: undefined, cells: 0, fillers: 0, count: 7 },
])('the grid from "$start" of a company that pays weekly', ({ start, end, mode, ...expected }) => {
  const days = buildDatesFromRange(start, end, mode, PayPeriods.WEEKLY);
  expect({
    first: days[0]?.formattedDate,
    cells: days.length,
    fillers: days.filter((day) => day.placeholder).length,
    count: numberOfVisualDates(mode, PayPeriods.WEEKLY, start, end),
  }).toEqual(expected);
});
