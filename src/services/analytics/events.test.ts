import { vi } from 'vitest';
import type { Company } from '@/domain/records/company';
import type { WorkDay } from '@/domain/records/workDay';
import { AmplitudeEvents } from './amplitude';
import { collectReports, record } from './recorder';
import { senders } from './senders';
import { getPayrollSettingsParams } from './settingsParams';
import { logClockIn, logClockOut } from './workDayEvents';

test('names of events', () => {
  expect(AmplitudeEvents).toMatchObject({ add_dm: 'Add DM', clock_in: 'Clock In', logout: 'Logout' });
  expect(AmplitudeEvents.work_day_total_view).toBe('Work Day Total View');
});

test('a failing service is not noticed', async () => {
  vi.spyOn(senders, 'firebaseEvent').mockRejectedValueOnce(new Error('offline'));
  await expect(record('firebaseEvent', 'clock_in', {})).resolves.toBeUndefined();
});

test('clocking in and out', () => {
  const reports = collectReports();
  const workDay: WorkDay = {
    id: 'w',
    employeeID: 'e',
    date: '2024-03-05',
    queryDate: '2024-03-05',
    duration: 8 * 3_600_000,
    startTime: '2024-03-05T09:00:00-05:00',
    endTime: '2024-03-05T17:30:00-05:00',
    lunchTime: '30',
    startLocation: '1 Main St',
    notes: 'old form',
  };
  logClockIn(workDay);
  logClockOut(workDay);
  expect(reports).toEqual([
    ['firebaseEvent', 'clock_in', { clock_in_time: '09:00 am', start_location: '1 Main St' }],
    ['amplitudeEvent', 'Clock In', { notes_added: 1, task_added: false }],
    ['firebaseEvent', 'clock_out', { length: '9 hours', clock_out_time: '05:30 pm', end_location: undefined }],
    ['amplitudeEvent', 'Clock Out', { minutes_worked: 480, minutes_break: 30 }],
  ]);
});

const bare = { overtime_enabled: false, paid_breaks_enabled: false, premiums_enabled: false };
test.each<[string, Partial<Company>, object]>([
  ['nothing set', {}, bare],
  [
    'all breaks paid',
    { paidBreaks: { enabled: true, allPaid: true, durationMins: '' } },
    { ...bare, paid_breaks_enabled: true, paid_breaks_type: 'all_paid' },
  ],
  [
    'everything on',
    {
      overtimeSettings: { enabled: true, type: 'weekly', cutOffHours: 40, percentIncrease: 1.5 },
      paidBreaks: { enabled: true, allPaid: false, durationMins: '15' },
      shiftPremiums: [{ days: [0] }],
      premiumsWithStat: true,
    },
    {
      overtime_enabled: true,
      overtime_type: 'weekly',
      overtime_cutoff: 40,
      overtime_percent_increase: 1.5,
      paid_breaks_enabled: true,
      paid_breaks_type: 'duration',
      paid_breaks_duration: '15',
      premiums_enabled: true,
      premiums_with_stat: true,
    },
  ],
])('payroll settings: %s', (_, company, params) => {
  expect(getPayrollSettingsParams(company, 'drawer')).toEqual({
    placement: 'drawer',
    split_overnight_shifts: false,
    ...params,
  });
});
