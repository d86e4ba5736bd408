import { vi } from 'vitest';
import { WorkDayFormats } from '@/domain/constants';
import type { Company } from '@/domain/records/company';
import type { WorkDay } from '@/domain/records/workDay';
import { getHalfIds } from '@/domain/workDays/splitOvernightShift';
import { fileWorkDay, type WorkDayChange, workDayPaths } from './workDayPaths';

vi.useFakeTimers({ now: 7, toFake: ['Date'] });
afterAll(() => void vi.useRealTimers());

const company: Company = {
  pin: 'p',
  owner: 'p',
  name: 'Acme',
  splitOvernightShifts: true,
  timeFormatOption: WorkDayFormats.detail,
};
const day: WorkDay = {
  id: 'w',
  employeeID: 'eve',
  date: '2024-03-05',
  queryDate: '2024-03-05',
  duration: 1,
  startTime: '2024-03-05T20:00:00Z',
  endTime: '2024-03-05T22:00:00Z',
  jobId: 'roof',
  updatedAt: 1,
};
const running: WorkDay = { ...day, startDate: day.startTime, endTime: null };
const overnight: WorkDay = { ...day, endTime: '2024-03-06T04:00:00Z' };
const halves = fileWorkDay(company, overnight);
const [first, second] = getHalfIds('w');
const entry = { queryDate: '2024-03-05', updatedAt: 7 };
const nextDay = { queryDate: '2024-03-06', updatedAt: 7 };
const savedAt = (timestamp: number) => ({ employeeId: 'eve', timestamp, deviceInfo: null });
const earlier = { ...running, id: 'x', startDate: '2024-03-05T19:00:00Z' };
const later = { ...running, id: 'x', startDate: '2024-03-05T21:00:00Z' };

test.each<[string, Partial<WorkDayChange>, Record<string, unknown>]>([
  [
    'add',
    { next: [day], timers: { eve: later } },
    { 'WorkDaysMaster/p/w': day, 'WorkDays/p/eve/w': entry, 'WorkDaysJob/p/roof/w': entry },
  ],
  [
    'add without a job',
    { next: [{ ...day, jobId: '' }] },
    { 'WorkDaysMaster/p/w': { ...day, jobId: '' }, 'WorkDays/p/eve/w': entry },
  ],
  [
    'clock in',
    { next: fileWorkDay(company, running), timers: { eve: earlier } },
    {
      'WorkDaysMaster/p/w': running,
      'WorkDays/p/eve/w': entry,
      'WorkDaysJob/p/roof/w': entry,
      'WorkDayTimers/p/eve': running,
    },
  ],
  [
    'change of job and employee',
    {
      stored: [running],
      next: [{ ...running, jobId: 'wall', employeeID: 'bob' }],
      timers: { eve: running, bob: later },
    },
    {
      'WorkDaysMaster/p/w/jobId': 'wall',
      'WorkDaysMaster/p/w/employeeID': 'bob',
      'WorkDays/p/eve/w': null,
      'WorkDaysJob/p/roof/w': null,
      'WorkDays/p/bob/w': entry,
      'WorkDaysJob/p/wall/w': entry,
      'WorkDayTimers/p/eve': null,
    },
  ],
  [
    'another entry in the history',
    { stored: [{ ...day, editHistory: [savedAt(1)] }], next: [{ ...day, editHistory: [savedAt(1), savedAt(2)] }] },
    {
      'WorkDaysMaster/p/w/editHistory/1': savedAt(2),
      'WorkDays/p/eve/w': { ...entry, noted: 1 },
      'WorkDaysJob/p/roof/w': { ...entry, noted: 1 },
    },
  ],
  [
    'clock out over midnight',
    { stored: [running], next: halves, timers: { eve: running } },
    {
      'WorkDaysMaster/p/w': null,
      'WorkDays/p/eve/w': null,
      'WorkDaysJob/p/roof/w': null,
      'WorkDayTimers/p/eve': null,
      [`WorkDaysMaster/p/${first}`]: expect.objectContaining({ duration: 4 * 3_600_000, overnightEndId: second }),
      [`WorkDays/p/eve/${first}`]: entry,
      [`WorkDaysJob/p/roof/${first}`]: entry,
      [`WorkDaysMaster/p/${second}`]: expect.objectContaining({ duration: 4 * 3_600_000, overnightStartId: first }),
      [`WorkDays/p/eve/${second}`]: nextDay,
      [`WorkDaysJob/p/roof/${second}`]: nextDay,
    },
  ],
  ['the same again', { stored: halves, next: halves, timers: { eve: null } }, {}],
  [
    're-join',
    { stored: halves, next: [day], timers: { eve: later } },
    {
      'WorkDaysMaster/p/w': day,
      'WorkDays/p/eve/w': entry,
      'WorkDaysJob/p/roof/w': entry,
      [`WorkDaysMaster/p/${first}`]: null,
      [`WorkDays/p/eve/${first}`]: null,
      [`WorkDaysJob/p/roof/${first}`]: null,
      [`WorkDaysMaster/p/${second}`]: null,
      [`WorkDays/p/eve/${second}`]: null,
      [`WorkDaysJob/p/roof/${second}`]: null,
    },
  ],
  [
    'delete',
    { stored: [running], timers: { eve: later } },
    { 'WorkDaysMaster/p/w': null, 'WorkDays/p/eve/w': null, 'WorkDaysJob/p/roof/w': null },
  ],
])('%s', (_name, change, expected) => {
  expect(workDayPaths('p', { stored: [], next: [], timers: {}, ...change })).toEqual(expected);
});
