// oxlint-disable-next-line no-restricted-imports -- the store's own maps are what these rules are given
import { Map } from 'immutable';
import type { Company } from '../records/company';
import type { RecordedDate } from '../records/recordedDate';
import type { Schedule } from '../records/schedule';
import type { WorkDay } from '../records/workDay';
import { numberOfRecordedSchedules, numberOfRecordedWorkDays } from './counts';
import { recordedDateHasTimeOff } from './recordContents';
import {
  addScheduleToRecordedDatesCache,
  removeScheduleFromRecordedDatesCache,
  updateRecordedDatesCacheForScheduleDates,
} from './recordedSchedules';
import { addToRecordedDatesUpdater, deleteFromRecord, deleteFromRecordedDatesMap } from './recordedWorkDays';

const DAY = '2024-03-05';

function workDay(id: string, fields: Partial<WorkDay> = {}): WorkDay {
  return { id, employeeID: 'e1', date: DAY, queryDate: DAY, duration: 60, ...fields };
}

function recordOf(...workDays: WorkDay[]): RecordedDate {
  return workDays.reduce<RecordedDate>((record, entry) => addToRecordedDatesUpdater(entry)(record), {});
}

test('a work day joins its day under its employee and job', () => {
  const record = recordOf(
    workDay('a', { jobId: 'j1' }),
    workDay('b', { jobId: '' }),
    workDay('c', { employeeID: 'e2' }),
  );
  expect(record).toEqual({
    date: DAY,
    user: { e1: ['a', 'b'], e2: ['c'] },
    userTotals: { e1: { duration: 120 }, e2: { duration: 60 } },
    job: { j1: ['a'] },
    jobTotals: { j1: { e1: { duration: 60 } } },
  });
  // Saved again it stands once; its hours count again until the server's record comes.
  const again = addToRecordedDatesUpdater(workDay('a', { jobId: 'j1' }))(record);
  expect(again.user).toEqual(record.user);
  expect([again.userTotals?.e1, again.jobTotals?.j1?.e1]).toEqual([{ duration: 180 }, { duration: 120 }]);
});

test('a work day leaves its day, and the day goes with its last people', () => {
  const [a, b] = [workDay('a', { jobId: 'j1' }), workDay('b', { jobId: 'j1' })];
  const record = recordOf(a, b);
  expect(deleteFromRecord(record, a)).toEqual(recordOf(b));
  expect(deleteFromRecord(record, workDay('c', { duration: 200 }))?.userTotals).toEqual({ e1: { duration: -80 } });
  expect(deleteFromRecord(record, workDay('a', { employeeID: 'e9', jobId: 'j1' }))).toEqual(record);
  expect(deleteFromRecord(undefined, a)).toBeUndefined();

  const others: RecordedDate = { timeOff: { e2: ['r'] }, schedule: { job: { j1: ['s'] } } };
  const days = Map({ [DAY]: { ...recordOf(a), ...others } });
  expect(deleteFromRecordedDatesMap(days, a)).toBe(days.delete(DAY));
});

const schedule: Schedule = {
  id: 's1',
  startDate: '2024-03-04',
  endDate: '2024-03-06',
  weekDays: [1, 2, 3],
  repeating: false,
  startTime: '',
  startHourMin: 8,
  jobId: 'j1',
  address: '',
  employeeIds: ['e1', 'e2'],
  changes: { [DAY]: { employeeIds: ['e3'], jobId: '' } },
};
const none = Map<string, RecordedDate>();

test('a schedule stands on each day as that day has it', () => {
  const days = addScheduleToRecordedDatesCache(none, schedule, ['2024-03-04', DAY]);
  expect(days.toJS()).toEqual({
    '2024-03-04': { date: '2024-03-04', schedule: { user: { e1: ['s1'], e2: ['s1'] }, job: { j1: ['s1'] } } },
    [DAY]: { date: DAY, schedule: { user: { e3: ['s1'] } } },
  });
  expect(removeScheduleFromRecordedDatesCache(days, schedule, ['2024-03-04', DAY, '2024-03-06']).size).toBe(0);
  expect(addScheduleToRecordedDatesCache(none, { ...schedule, employeeIds: [] }, ['2024-03-04']).size).toBe(0);
});

test('a saved schedule moves from its old days to its new ones', () => {
  const days = addScheduleToRecordedDatesCache(none, schedule, ['2024-03-04', DAY, '2024-03-06']);
  const update = (saved: Schedule, on?: string[], off?: string[]) =>
    [...updateRecordedDatesCacheForScheduleDates(days, schedule, saved, on, off).keys()].toSorted();
  expect(update(schedule, ['2024-03-08'], ['2024-03-06'])).toEqual(['2024-03-04', DAY, '2024-03-08']);
  // With other people it leaves every old day, whichever days are named.
  expect(update({ ...schedule, employeeIds: ['e1'] }, ['2024-03-08'], [])).toEqual(['2024-03-08']);
  expect(update(schedule)).toEqual(['2024-03-04', DAY, '2024-03-06']);
});

const company: Company = { pin: 'p', owner: 'boss', name: '', roleId: 'lead' };
const employees = { e1: { id: 'e1', name: 'Ann', roleId: 'crew' }, e2: { id: 'e2', name: 'Bo' } };

test.each([
  ['everybody', undefined, undefined, undefined, 3],
  ['a role', undefined, undefined, 'crew', 2],
  ["the owner's role", undefined, undefined, 'lead', 2],
  ['a job', undefined, 'j1', undefined, 2],
  ['a job and a role', undefined, 'j1', 'crew', 1],
  ['a user, whatever the role', 'e1', undefined, 'lead', 2],
  ['a user and a job', 'e1', 'j1', undefined, 1],
  ['somebody else', 'e9', 'j1', undefined, 0],
])('entries of a day for %s', (_, userId, jobId, roleId, count) => {
  // Entry "b" is a schedule of two people.
  const part = { user: { e1: ['a', 'b'], boss: ['b', 'c'] }, job: { j1: ['a', 'c'] } };
  expect(numberOfRecordedWorkDays(employees, company, part, userId, jobId, roleId)).toBe(count);
  expect(numberOfRecordedSchedules(employees, company, { schedule: part }, userId, jobId, roleId)).toBe(count);
  expect(numberOfRecordedSchedules(employees, company, part, userId, jobId, roleId)).toBe(0);
});

test('an empty list is no time off', () => {
  expect(recordedDateHasTimeOff({ timeOff: { e1: [] } })).toBe(false);
  expect(recordedDateHasTimeOff({ timeOff: { e1: [], e2: ['r'] } })).toBe(true);
});
