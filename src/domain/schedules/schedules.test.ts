import type { AlertButton } from '../platform/alerts';
import type { Schedule } from '../records/schedule';
import {
  applyScheduleChanges,
  buildScheduleHourMin,
  getScheduleChanges,
  markInstuction,
  scheduleMetadataChanged,
} from './changes';
import { confirmDeleteMaster, confirmDeleteMasterSingleDate, confirmOldSchedule } from './confirmations';
import {
  addToScheduleDeletedDates,
  adjustScheduleRange,
  getDeletedScheduleDates,
  getScheduleDates,
  scheduleHasMaster,
} from './scheduleDates';

const [MON, WED, FRI] = [1, 3, 5] as const;
const march = (...days: number[]) => days.map((day) => `2024-03-${String(day).padStart(2, '0')}`);

/** A schedule over days of March 2024. */
function schedule(start: number, end: number, weekDays: number[], fields: Partial<Schedule> = {}): Schedule {
  const [startDate = '', endDate = ''] = march(start, end);
  return {
    id: 's1',
    startDate,
    endDate,
    weekDays,
    repeating: false,
    startTime: 'Tue Mar 05 2024 08:30:00 GMT-0500',
    startHourMin: 8.5,
    jobId: 'j1',
    address: '',
    employeeIds: ['e1', 'e2'],
    ...fields,
  };
}

test('a schedule stands on its weekdays, less the deleted days', () => {
  expect(getScheduleDates(schedule(4, 17, [MON, WED], { deletedDates: march(6) }))).toEqual(march(4, 11, 13));
  expect(getScheduleDates(schedule(6, 20, [MON]))).toEqual(march(11, 18));
  expect(getScheduleDates(schedule(9, 11, [0, 1, 6]))).toEqual(march(9, 10, 11));
  expect(getScheduleDates(schedule(4, 17, []))).toEqual([]);
  expect(getScheduleDates(undefined)).toEqual([]);
});

test.each([
  [schedule(4, 31, [MON], { repeating: true }), true],
  [schedule(4, 6, [MON, WED]), true],
  [schedule(4, 8, [MON]), false],
  [schedule(4, 4, [MON], { repeating: true }), false],
  [null, false],
])('master schedules (%#)', (record, isMaster) => {
  expect(scheduleHasMaster(record)).toBe(isMaster);
});

test.each([
  [
    'weekdays that no longer occur go',
    schedule(4, 17, [MON, WED, FRI], { deletedDates: march(4, 8, 15) }),
    6,
    13,
    [MON, WED],
  ],
  ['an end before the start means that week', schedule(11, 5, [MON, FRI]), 11, 15, [MON, FRI]],
])('tightening: %s', (_, record, start, end, weekDays) => {
  const [startDate, endDate] = march(start, end);
  expect(adjustScheduleRange(record)).toEqual({ ...record, startDate, endDate, weekDays });
});

test('a schedule without days left has no span', () => {
  const adjusted = adjustScheduleRange(addToScheduleDeletedDates(schedule(4, 10, [MON]), '2024-03-04'));
  expect(adjusted).toMatchObject({ weekDays: [], deletedDates: march(4) });
  expect(adjusted.startDate).toBeUndefined();
  expect(adjusted).not.toHaveProperty('endDate');
});

const master = schedule(4, 31, [MON, WED]);

test.each([
  ['cut short', schedule(4, 15, [MON, WED]), march(18, 20, 25, 27)],
  [
    'later, fewer weekdays, a day deleted',
    schedule(6, 31, [WED], { deletedDates: march(20) }),
    march(20, 4, 6, 11, 18, 25),
  ],
  ['moved away', { ...master, startDate: '2024-04-01', endDate: '2024-04-30' }, march(4, 6, 11, 13, 18, 20, 25, 27)],
  ['deleted', null, march(4, 6, 11, 13, 18, 20, 25, 27)],
])('days taken away from a master: %s', (_, changed, days) => {
  expect(getDeletedScheduleDates(master, changed)).toEqual(days);
});

test('overrides of a day are laid over the schedule and kept through edits', () => {
  const day = '2024-03-06';
  const changed = schedule(4, 31, [MON, WED], { changes: { [day]: { jobId: 'j2' } } });
  expect(applyScheduleChanges(changed, day).jobId).toBe('j2');
  expect(applyScheduleChanges(changed, '2024-03-11')).toBe(changed);

  const same = { ...master, employeeIds: ['e2', 'e1'], instructions: [], endTime: '' };
  expect(getScheduleChanges(master, same, day)).toEqual({ changes: {}, isChanged: false });
  expect(getScheduleChanges(changed, { ...changed, address: 'Main St' }, day)).toEqual({
    changes: { jobId: 'j2', address: 'Main St' },
    isChanged: true,
  });

  expect(scheduleMetadataChanged(master, same)).toBe(false);
  expect(scheduleMetadataChanged(master, changed)).toBe(true);
  expect(scheduleMetadataChanged(master, { ...master, employeeIds: ['e1'] })).toBe(true);
  expect(scheduleMetadataChanged(undefined, master)).toBe(true);
});

test('the hour of a schedule is that of the clock it was set by', () => {
  expect(buildScheduleHourMin(master.startTime)).toBe(8.5);
  expect(buildScheduleHourMin(null)).toBeNull();
});

test('an instruction is marked and unmarked', () => {
  const marked = markInstuction(
    [
      { id: 'a', text: 'Sweep' },
      { id: 'b', text: 'Lock' },
    ],
    'b',
    'e1',
  );
  expect(marked).toEqual([
    { id: 'a', text: 'Sweep' },
    { id: 'b', text: 'Lock', isMarked: true, completedBy: 'e1' },
  ]);
  expect(markInstuction(marked, 'b', 'e2')[1]).toMatchObject({ isMarked: false, completedBy: 'e2' });
});

test('a "No" stops the caller, except for past dates, which ask for an answer', async () => {
  const messages: string[] = [];
  const press =
    (answer: string) =>
    (_title: string, message: string, buttons: AlertButton[] = []) => {
      messages.push(message);
      buttons.find(({ text }) => text === answer)?.onPress?.();
    };
  const t = (key: string, values?: object) => key + (values ? JSON.stringify(values) : '');
  await expect(confirmDeleteMasterSingleDate(press('common:no'), t, '2024-03-13')).rejects.toBeUndefined();
  await expect(confirmDeleteMasterSingleDate(press('common:yes'), t, '2024-03-13')).resolves.toBeUndefined();
  await expect(confirmDeleteMaster(press('common:yes'), t, schedule(3, 16, [MON, FRI]))).resolves.toBeUndefined();
  expect(messages).toEqual([
    ...Array(2).fill('utils:confirm_master_single_date_delete{"date":"Mar 13, 2024"}'),
    'Mar 4 2024 - Mar 15 2024\n\nutils:delete_all_schedule_des',
  ]);
  expect(await confirmOldSchedule(press('common:no'), t)).toBe(false);
  expect(await confirmOldSchedule(press('common:yes'), t)).toBe(true);
});

test('a schedule has no days beyond two years', () => {
  const endless = schedule(1, 1, [0, 1, 2, 3, 4, 5, 6], { endDate: '9999-12-31' });
  expect(getScheduleDates(endless).at(-1)).toBe('2026-03-01');
});
