import { Map, OrderedMap } from 'immutable';
import { vi } from 'vitest';
import type { Holiday } from '@/domain/records/holiday';
import type { Job } from '@/domain/records/job';
import type { TimeOffPolicy, TimeOffRequest } from '@/domain/records/timeOff';
import { setCrashReporter } from '../crashReports';
import type { RootState } from '../rootReducer';
import { getHolidayDate, holidayForDate, holidayForDateKey } from './holidays';
import { jobPickerList, selectArchivedJobs, sortJobsByName } from './jobs';
import { idsOf, initial, seenBy } from './seenBy';
import {
  selectTimeOffPoliciesForActiveUser,
  selectTimeOffRequestList,
  selectTimeOffRequestsByDate,
  selectTimeOffRequestsByUserByDate,
} from './timeOff';

// --- Holidays

test.each([
  ['an admin', 'ann', true],
  ['a member who is paid for it', 'zoe', true],
  ['a member who is not', 'tom', false],
])('a holiday as %s sees it', (_, userId, isSeen) => {
  const day = '2024-12-25';
  const holiday: Holiday = { date: day, title: '', percentIncrease: 1, statPay: [{ employeeId: 'zoe', hours: '8' }] };
  const state = seenBy(
    userId,
    {},
    {
      holidays: { ...initial.holidays, data: Map({ [day]: holiday }) },
      dates: { ...initial.dates, currentDate: Map({ JOB: day }) },
    },
  );
  expect(holidayForDate(state, { currentDate: day })).toBe(isSeen ? holiday : undefined);
  expect(holidayForDateKey(state, { dateKey: 'JOB' })).toBe(isSeen ? holiday : undefined);
  expect(getHolidayDate(state, { currentDate: day })).toBe(holiday);
});

// --- Jobs

const job = (id: string, change: Partial<Job> = {}): Job => ({
  id,
  name: id,
  client: '',
  description: '',
  address: '',
  archived: false,
  createdAt: 1,
  ...change,
});

test('jobs stand by name, as far as the user may open them', () => {
  const jobs = [job('wall'), job('Roof', { accessList: ['zoe'] }), job('old', { archived: true }), job('attic')];
  const slices = { jobs: { ...initial.jobs, data: Object.fromEntries(jobs.map((entry) => [entry.id, entry])) } };
  const read = (state: RootState) =>
    [sortJobsByName(state), selectArchivedJobs(state), jobPickerList(state)].map(idsOf);
  const all = ['attic', 'Roof', 'wall'];
  expect(read(seenBy('ann', {}, slices))).toEqual([all, ['old'], all]);
  expect(read(seenBy('zoe', {}, slices))).toEqual([['Roof'], [], all]);
  expect(read(seenBy('zoe', { openJobAccess: true }, slices))).toEqual([all, ['old'], all]);
});

test('a job without a name comes first and is reported', () => {
  const notify = vi.fn();
  setCrashReporter(notify);
  const nameless = job('x', { name: '' });
  const read = (...jobs: Job[]) => {
    const data = Object.fromEntries(jobs.map((entry) => [entry.id, entry]));
    const state = seenBy('ann', {}, { jobs: { ...initial.jobs, data } });
    return [jobPickerList(state), sortJobsByName(state)].map(idsOf);
  };
  expect(read(nameless)).toEqual([['x'], ['x']]);
  expect(notify).not.toHaveBeenCalled();
  expect(read(job('attic'), nameless)).toEqual([
    ['x', 'attic'],
    ['x', 'attic'],
  ]);
  expect(notify).toHaveBeenCalledTimes(1);
  expect(notify).toHaveBeenCalledWith(expect.stringMatching(/^invalid-job-data .*"id":"x"/));
});

// --- Time off

const request: TimeOffRequest = {
  id: '',
  policy: 'leave',
  note: '',
  days: ['2024-03-05'],
  spanOfDay: 'full',
  startDate: '2024-03-05',
  endDate: '2024-03-05',
  startTime: null,
  endTime: null,
  requiresApproval: false,
  approvalStatus: null,
  approvalNote: '',
  submittedBy: 'zoe',
  approvedBy: '',
  createdAt: 0,
  updatedAt: 0,
  balanceUsed: 1,
  dailyBalance: {},
  timeUnit: 'days',
};
const policy: TimeOffPolicy = {
  id: 'leave',
  name: 'Leave',
  assignedEmployees: null,
  timeUnit: 'days',
  requiresApproval: false,
  allowNegativeBalance: false,
  allowPartialDay: false,
  balance: 10,
  balanceRollsOver: false,
  accrues: null,
  note: '',
  modifiedYearEnd: false,
  yearEnd: null,
  color: '',
  dateCreated: '2024-01-01',
};

test('time off is read without deleted requests, and per person', () => {
  const [older, newer] = [
    { ...request, id: 'older', createdAt: 1 },
    { ...request, id: 'newer', createdAt: 2 },
  ];
  const state = seenBy(
    'zoe',
    {},
    {
      timeOff: {
        ...initial.timeOff,
        requestCache: Map({ older, newer }),
        requestList: ['older', 'deleted', 'newer'],
        requestsByDate: Map({ '2024-03-05': ['older', 'deleted'], '2024-03-06': ['deleted'] }),
        requestsByUserByDate: Map({ zoe: Map({ '2024-03-05': ['newer'] }) }),
      },
    },
  );
  expect(selectTimeOffRequestList(state)).toEqual([newer, older]);
  expect(selectTimeOffRequestsByDate(state)).toEqual({ '2024-03-05': [older], '2024-03-06': [] });
  expect(selectTimeOffRequestsByUserByDate(state, { userId: 'zoe' })).toEqual({ '2024-03-05': [newer] });
  expect(selectTimeOffRequestsByUserByDate(state, {})).toBe(
    selectTimeOffRequestsByUserByDate(initial, { userId: 'x' }),
  );
});

test.each([
  ['ann', ['everyone', 'nobody', 'zoe']],
  ['zoe', ['everyone', 'zoe']],
])('policies that %s can use', (userId, shown) => {
  const policies: TimeOffPolicy[] = [
    { ...policy, id: 'everyone' },
    { ...policy, id: 'nobody', assignedEmployees: [] },
    { ...policy, id: 'zoe', assignedEmployees: ['zoe'] },
    { ...policy, id: 'gone', deleted: true },
  ];
  const slice = { ...initial.timeOff, policies: OrderedMap(policies.map((entry) => [entry.id, entry])) };
  const state = seenBy(userId, {}, { timeOff: slice });
  expect(idsOf(selectTimeOffPoliciesForActiveUser(state))).toEqual(shown);
});
