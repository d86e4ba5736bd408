import type { TimeOffPolicy, TimeOffRequest } from '../records/timeOff';
import { getAvailableBalance, getPolicyPeriod, userBalanceForPolicy } from './balances';
import { isBookedTwice } from './claims';
import { generateDefaultTimeOffRequestState, getBalancesFromRequest } from './requests';

const march31 = { month: 3, day: 31 };
const february28 = { month: 2, day: 28 };

test.each([
  ['2024-07-01', null, '2024-01-01', '2024-12-31'],
  ['2024-06-15', march31, '2024-04-01', '2025-03-31'],
  ['2024-03-31', march31, '2023-04-01', '2024-03-31'],
  ['2024-02-28', february28, '2023-03-01', '2024-02-28'],
  ['2024-02-29', february28, '2024-02-29', '2025-02-28'],
  ['2025-03-01', { month: 2, day: 29 }, '2025-03-01', '2026-02-28'],
])('%s with the year end %o lies in %s to %s', (day, yearEnd, start, end) => {
  expect(getPolicyPeriod(day, yearEnd)).toEqual({ start, end });
});

const policy: TimeOffPolicy = {
  id: 'leave',
  name: 'Leave',
  assignedEmployees: null,
  timeUnit: 'days',
  requiresApproval: true,
  allowNegativeBalance: false,
  allowPartialDay: false,
  balance: 10,
  balanceRollsOver: false,
  accrues: null,
  note: '',
  modifiedYearEnd: false,
  yearEnd: null,
  color: '',
  dateCreated: '2023-05-20',
};
const monthly = { accrues: 'monthly', balance: 12 } as const;
const madeInJune = { dateCreated: '2024-06-20', yearEnd: { month: 6, day: 15 } };
const rolling = { balanceRollsOver: true, dateCreated: '2023-07-20' };

test.each<[string, string, number, Partial<TimeOffPolicy>, Record<string, number>?]>([
  [
    'counts the bookings of its year only',
    '2024-07-01',
    8,
    {},
    { '2024-03-04': -3, '2023-11-02': -2, '2024-02-01': 1 },
  ],
  ['is there on the first day of the year', '2024-01-01', 10, {}],
  ['has only bookings before its beginning', '2022-07-01', -1, {}, { '2022-03-01': -1 }],
  ['grows monthly from its creation', '2024-06-15', 4, { ...monthly, dateCreated: '2024-03-10' }],
  ['grows monthly over the years', '2024-05-10', 16, { ...monthly, ...rolling, dateCreated: '2023-02-15' }],
  ['never grows beyond its year', '2025-02-28', 12, { ...monthly, yearEnd: february28 }],
  ['is rounded', '2024-05-10', 4.17, { ...monthly, balance: 10 }],
  ['rolls over', '2024-02-01', 17, rolling, { '2023-08-01': -1, '2024-12-31': -2, '2025-01-01': -4 }],
  ['begins with one year, though another ended that month', '2024-06-20', 10, { ...rolling, ...madeInJune }],
  ['rolls over leap days', '2024-02-29', 20, { ...rolling, yearEnd: february28 }],
  [
    'counts the years of older bookings',
    '2024-02-10',
    12,
    { balance: 15, yearEnd: march31, dateCreated: '2023-01-10' },
    { 2022: -8, 2023: -1, 2024: -1, '2023-04-01': -1, '2024-04-01': -8 },
  ],
])('a balance %s', (_, day, expected, changes, used = {}) => {
  const balances = new Map([['eve', { leave: { used, granted: {} } }]]);
  expect(userBalanceForPolicy(balances, { ...policy, ...changes }, 'eve', day)).toBe(expected);
});

const takenIn2023 = { '2023-08-07': -5 };
const takenIn2025 = { '2025-08-04': -5 };

test.each<[string, Partial<TimeOffPolicy>, Record<string, number>, number]>([
  ['', monthly, takenIn2025, 3],
  ['2024-11-04', monthly, takenIn2025, 3],
  ['2025-06-02', monthly, takenIn2025, 1],
  ['2025-01-06', monthly, takenIn2025, 0],
  // Of last year all has grown by now, and what is left of it rolls on.
  ['2023-06-05', monthly, takenIn2023, 3],
  ['2023-12-29', rolling, { '2023-08-07': -10 }, 10],
  // Leave of later years is taken from the same balance.
  ['2024-11-04', rolling, { '2025-08-04': -18, '2026-08-03': -20 }, 2],
  ['2025-02-03', rolling, { '2025-08-04': -18, '2026-08-03': -20 }, 2],
  ['2024-11-04', { ...rolling, ...monthly }, { '2025-01-06': -4, '2025-08-04': -20 }, 2],
])('a request that begins on %j under %o with %o taken has %d available', (startDate, rules, used, available) => {
  const balances = new Map([['eve', { leave: { used } }]]);
  const request = { submittedBy: 'eve', startDate };
  expect(getAvailableBalance(balances, { ...policy, ...rules }, request, '2024-03-15')).toBe(available);
});

const days = (startDate: string, endDate: string, spanOfDay: TimeOffRequest['spanOfDay'] = null) => ({
  startDate,
  endDate,
  spanOfDay,
});
const hours = (endTime: string | null) => ({
  startDate: '2024-03-04',
  endDate: '2024-03-05',
  startTime: 'Mon Mar 04 2024 09:00:00 GMT-0500',
  endTime,
});

test.each<[string, Partial<TimeOffRequest>, TimeOffRequest['timeUnit'], number, number[], number[]]>([
  ['halves of days', days('2024-02-28', '2024-03-01', '1/2'), 'days', 1, [0.5, 0.5, 0], [0, 0, 0.5]],
  ['a fraction of a day', days('2024-03-04', '2024-03-08'), 'days', 4.17, [1, 1, 1, 1, 0.17], [0, 0, 0, 0, 0.83]],
  ['one day', days('2024-03-04', ''), 'days', 0, [0], [1]],
  ['an end before the start', days('2024-03-04', '2024-03-03'), 'days', 9, [], []],
  ['whole hours', hours('Mon Mar 04 2024 16:30:00 GMT-0500'), 'hours', 9, [7, 2], [0, 5]],
  ['hours over a change of clocks', hours('Mon Mar 04 2024 16:00:00 GMT-0400'), 'hours', 14, [7, 7], [0, 0]],
  ['a missing time', hours(null), 'hours', 9, [], []],
])('a request of %s is paid as far as the balance goes', (_, changes, timeUnit, available, paid, unpaid) => {
  const request = { ...generateDefaultTimeOffRequestState('eve'), ...changes };
  const split = getBalancesFromRequest(request, available, timeUnit);
  expect(split.days.map((day) => split.dailyBalance[day])).toEqual(
    paid.map((amount, index) => ({ paid: amount, unpaid: unpaid[index] })),
  );
  expect(split.balanceUsed).toBeCloseTo(split.paidBalance + split.unpaidBalance);
  // What was saved does not change with the balance.
  expect(getBalancesFromRequest({ ...request, ...split, createdAt: 1 }, 0, timeUnit)).toEqual(split);
});

const half = { spanOfDay: '1/2' } as const;
const between = (start: string, end: string, pickedOn = '04') =>
  ({
    timeUnit: 'hours',
    startTime: `2024-03-${pickedOn}T${start}:00-05:00`,
    endTime: `2024-03-${pickedOn}T${end}:00-05:00`,
  }) as const;

test.each<[string, boolean, ...Partial<TimeOffRequest>[]]>([
  ['two halves', false, half, half],
  ['three halves', true, half, half, half],
  ['a day that was denied', false, {}, { approvalStatus: 'denied' }],
  ['the day of a colleague', false, {}, { submittedBy: 'bob' }],
  ['hours of a full day', true, between('09:00', '10:00'), {}],
  ['hours beside half a day', false, between('09:00', '10:00'), half],
  ['hours after others', false, between('09:00', '10:00'), between('10:00', '12:00')],
  ['hours within others', true, between('09:00', '11:00'), between('10:00', '12:00', '01')],
])('%s: booked twice is %s', (_, expected, asked = {}, ...others) => {
  const make = (fields: Partial<TimeOffRequest>): TimeOffRequest => ({
    ...generateDefaultTimeOffRequestState('eve'),
    timeUnit: 'days',
    days: ['2024-03-04'],
    ...fields,
  });
  expect(isBookedTwice(make(asked), others.map(make))).toBe(expected);
});
