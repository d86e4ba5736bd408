import { vi } from 'vitest';
import type { Chat } from '@/domain/records/chat';
import type { Holiday } from '@/domain/records/holiday';
import type { Job } from '@/domain/records/job';
import type { Schedule } from '@/domain/records/schedule';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';
import { setCrashReporter } from '../crashReports';
import { createStore } from '../createStore';
import type { RootState } from '../rootReducer';

const job: Job = {
  id: 'roof',
  name: 'Roof',
  client: '',
  description: '',
  address: '',
  archived: false,
  createdAt: 1,
  notes: [
    { id: 'n1', text: 'Nails' },
    { id: 'n2', text: 'Tiles', replies: 4 },
  ],
};
const schedule: Schedule = {
  id: 's1',
  startDate: '2024-03-04',
  endDate: '2024-03-31',
  weekDays: [1, 3],
  repeating: true,
  startTime: '2024-03-04T09:00:00-05:00',
  startHourMin: 9,
  jobId: '',
  address: '',
  employeeIds: [],
  instructions: [{ id: 'i1', text: 'Ladder', replies: 1 }],
};

function run(actions: AppAction[], state?: RootState): RootState {
  const store = createStore(state);
  actions.forEach(store.dispatch);
  return store.getState();
}

const withRecords = run([
  { type: ActionTypes.JOBS_REQUEST_SUCCESS, jobs: { roof: job } },
  { type: ActionTypes.ADD_SCHEDULE_REQUEST_SUCCESS, schedule },
]);

// --- Messages in the task chats of notes and instructions

const { ADD_MESSAGE_SUCCESS: SENT, DELETE_MESSAGE_SUCCESS: DELETED } = ActionTypes;

test.each([
  [SENT, 'job', 'n1', 0, { n1: 1, n2: 4, i1: 1 }],
  [DELETED, 'job', 'n2', 4, { n1: undefined, n2: 3, i1: 1 }],
  [DELETED, 'job', 'n1', 0, { n1: 0, n2: 4, i1: 1 }],
  [SENT, 'schedule', 'i1', 1, { n1: undefined, n2: 4, i1: 2 }],
  [SENT, 'schedule', 'n1', 0, null],
  [SENT, 'job', 'gone', 0, null],
  // The server's count came first.
  [SENT, 'job', 'n2', 3, null],
] as const)(
  '%s in the chat of a %s counts a reply of %s after %i',
  (type, instructionType, instructionId, repliesBefore, replies) => {
    const metadata = { instructionType, instructionId, jobId: 'roof', scheduleId: 's1' };
    const chat: Chat = { id: instructionId, users: [], type: 'task_chat', metadata };
    const message = { id: 'm', chatId: chat.id, senderId: 'ann', createdAt: 1, messageType: 'text' } as const;
    const { jobs, scheduling } = run([{ type, chat, message, repliesBefore }], withRecords);
    if (!replies) return expect([jobs, scheduling]).toEqual([withRecords.jobs, withRecords.scheduling]);
    const instructions = [...(jobs.data.roof?.notes ?? []), ...(scheduling.cache.get('s1')?.instructions ?? [])];
    expect(Object.fromEntries(instructions.map((instruction) => [instruction.id, instruction.replies]))).toEqual(
      replies,
    );
  },
);

// --- Jobs

test('a job that loses its name is kept and reported', () => {
  const notify = vi.fn();
  setCrashReporter(notify);
  const update = (jobId: string): AppAction => ({
    type: ActionTypes.JOBS_UPDATE_REQUEST_SUCCESS,
    jobId,
    update: { name: '' },
  });
  const { jobs } = run([update('gone'), update('roof')], withRecords);
  expect(jobs.data).toEqual({ roof: { ...job, name: '' } });
  expect(notify.mock.calls).toEqual([
    [`invalid-job-data-JOBS_UPDATE_REQUEST_SUCCESS ${JSON.stringify({ ...job, name: '' })}`],
  ]);
});

// --- Schedules

test('a repeating schedule that ends earlier leaves the days after', () => {
  const days = ({ scheduling }: RootState) =>
    scheduling.ids
      .filter((ids) => ids.includes('s1'))
      .keySeq()
      .toArray();
  const wednesdays = ['2024-03-06', '2024-03-13', '2024-03-20', '2024-03-27'];
  expect(days(withRecords).sort()).toEqual(
    [...wednesdays, '2024-03-04', '2024-03-11', '2024-03-18', '2024-03-25'].sort(),
  );
  const shortened = { ...schedule, endDate: '2024-03-15' };
  const saved: AppAction = {
    type: ActionTypes.ADD_SCHEDULE_REQUEST_SUCCESS,
    schedule: shortened,
    oldSchedule: schedule,
  };
  const after = run([saved], withRecords);
  expect(days(after).sort()).toEqual(['2024-03-04', '2024-03-06', '2024-03-11', '2024-03-13']);
  expect(after.scheduling.lastCreatedSchedule).toBe(shortened);
  const dates = days(after);
  const deleted = run([{ type: ActionTypes.DELETE_SCHEDULE_REQUEST_SUCCESS, schedule: shortened, dates }], after);
  expect([days(deleted), deleted.scheduling.cache.size]).toEqual([[], 0]);
});

test('a load tells the whole day, and changes nothing when it says the same', () => {
  const load = (schedules: string[]): AppAction => ({
    type: ActionTypes.LOAD_SCHEDULES_SUCCESS,
    date: '2024-03-04',
    schedules,
    scheduleCache: schedules.map((id) => [id, { ...schedule, id }]),
  });
  const repeated = run([load(['s1'])], withRecords).scheduling;
  expect(repeated.ids.get('2024-03-04')).toBe(withRecords.scheduling.ids.get('2024-03-04'));
  expect(repeated.cache).toBe(withRecords.scheduling.cache);
  const empty = run([load([])], withRecords).scheduling;
  expect([empty.ids.get('2024-03-04'), empty.listState.get('2024-03-04')?.valid]).toEqual([[], true]);
  expect(empty.cache.has('s1')).toBe(true);
});

// --- Holidays and time off

test('a load of holidays is the whole truth for its range', () => {
  const holiday = (date: string): Holiday => ({ date, title: '', percentIncrease: 1.5 });
  const load = (start: string, end: string, days: string[]): AppAction => ({
    type: ActionTypes.GET_HOLIDAYS_SUCCESS,
    dateRange: { start, end },
    holidays: days.map((day) => [day, holiday(day)]),
  });
  const { holidays } = run([
    load('2024-01-01', '2024-12-31', ['2024-01-01', '2024-05-01', '2024-12-25']),
    load('2024-05-01', '2024-12-24', ['2024-10-03']),
  ]);
  expect([...holidays.data.keys()].sort()).toEqual(['2024-01-01', '2024-10-03', '2024-12-25']);
});

test("a member's time off is kept apart from everybody's", () => {
  const load = (day: string, id: string, userId?: string): AppAction => ({
    type: ActionTypes.TIME_OFF_REQUESTS_BY_DATE_LOADED,
    requestsByDate: [[day, [id]]],
    requestCache: [],
    userId,
  });
  const { timeOff } = run([load('1', 'a'), load('2', 'b'), load('1', 'c', 'ann'), load('2', 'd', 'ann')]);
  expect(timeOff.requestsByDate.toJS()).toEqual({ 1: ['a'], 2: ['b'] });
  expect(timeOff.requestsByUserByDate.toJS()).toEqual({ ann: { 1: ['c'], 2: ['d'] } });
});

test('tasks that cannot be loaded keep nobody waiting', () => {
  const { workDayTasks, taskGroups } = run([
    { type: ActionTypes.WORK_DAY_TASKS_LOADING_ERROR, error: 'offline' },
    { type: ActionTypes.TASK_LISTS_LOADING_ERROR, error: 'offline' },
  ]);
  expect([workDayTasks.loaded, taskGroups.loaded]).toEqual([true, true]);
});
