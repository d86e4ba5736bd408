import { vi } from 'vitest';
import {
  calculateDurationOnLunch,
  isDayPaid,
  markWorkDaysPaid,
  markWorkDaysUnpaid,
  recordHasJobId,
  recordHasRoleId,
  recordHasTimeOff,
  recordHasUserId,
} from './dayChecks';
import type { Holiday } from '../records/holiday';
import type { WorkDay } from '../records/workDay';

const workDay: WorkDay = { id: 'w1', employeeID: 'ann', date: '2024-03-05', queryDate: '2024-03-05', duration: 0 };
const paidDay = { ...workDay, paid: '2024-03-08' };
const holiday = (paid?: Holiday['paid']): Holiday => ({
  date: '2024-03-05',
  title: '',
  percentIncrease: 1.5,
  statPay: [{ employeeId: 'ann', hours: '8' }],
  paid,
});

test.each([
  ['no work and no holiday', [], undefined, 'ann', false],
  ['all work paid', [paidDay], undefined, 'ann', true],
  ['some work unpaid', [paidDay, workDay], undefined, 'ann', false],
  ['only paid holiday pay', [], holiday({ ann: '2024-03-08' }), 'ann', true],
  ['work paid, holiday pay not', [paidDay], holiday(), 'ann', false],
  ['a holiday of others', [paidDay], holiday(), 'joe', true],
  ['a holiday never marked, for everybody', [], holiday(), undefined, false],
  ['a holiday with all marks taken off, for everybody', [], holiday({}), undefined, true],
])('day paid with %s', (_, workDays, day, employeeId, isPaid) => {
  expect(isDayPaid(workDays, day, employeeId)).toBe(isPaid);
});

test('pay marks carry the local day', () => {
  vi.useFakeTimers({ now: new Date(2024, 2, 8, 23, 30) });
  expect(markWorkDaysPaid([workDay, undefined])).toEqual({ w1: paidDay });
  expect(markWorkDaysUnpaid([paidDay])).toEqual({ w1: workDay });
  vi.useRealTimers();
});

test('a running work day counts up to the start of its break', () => {
  const running = {
    ...workDay,
    duration: 60_000,
    lunchTime: '10',
    startDate: '2024-03-05T08:00:00-05:00',
    lunchStartDate: '2024-03-05T12:00:00-05:00',
  };
  expect(calculateDurationOnLunch(running)).toBe((4 * 60 + 1 - 10) * 60_000);
});

test('a recorded day knows its jobs and people', () => {
  const record = {
    job: { j1: ['w1'] },
    schedule: { job: { j2: ['s1'] }, user: { joe: ['s1'] } },
    timeOff: { ann: [] },
  };
  expect(['j1', 'j2', 'j3'].map((id) => recordHasJobId(record, id))).toEqual([true, true, false]);
  expect(['joe', 'ann', 'eve'].map((id) => recordHasUserId(record, id))).toEqual([true, true, false]);
  expect(recordHasUserId(undefined, 'ann')).toBe(false);
  expect([recordHasTimeOff(record), recordHasTimeOff({ timeOff: { ann: ['r1'] } })]).toEqual([false, true]);
  expect(recordHasTimeOff({ timeOff: { ann: ['r1'] } }, 'joe')).toBe(false);
  const employees = { joe: { id: 'joe', name: 'Joe', roleId: 'site' } };
  expect(['site', 'office', undefined].map((role) => recordHasRoleId(record, undefined, employees, role))).toEqual([
    true,
    false,
    true,
  ]);
  expect(recordHasRoleId({}, undefined, employees, undefined)).toBe(false);
});
