import { formatWorkDays } from '@/domain/recordedDates/workDaysCache';
import type { RecordedDate } from '@/domain/records/recordedDate';
import type { Schedule } from '@/domain/records/schedule';
import type { WorkDay } from '@/domain/records/workDay';
import type { AppAction } from '../actions';
import { ActionTypes as Types } from '../actionTypes';
import { initialState, workDays, type WorkDaysState } from './workDays';

const run = (actions: AppAction[], state = initialState): WorkDaysState => actions.reduce(workDays, state);

const work = (id: string, queryDate = '2024-03-05', jobId = 'roof'): WorkDay => ({
  id,
  employeeID: 'ann',
  jobId,
  date: queryDate,
  queryDate,
  duration: 1000,
});
const oldWorkDay = work('w1');
const workDay = work('w1', '2024-03-06', 'wall');
const filed = run([{ type: Types.ADD_WORK_DAY_SUCCESS, workDay: oldWorkDay }]);

/** Where each cache, and the records of the days, hold work days. */
const places = ({ dailyCache, employeeCache, jobCache, recordedDates }: WorkDaysState) => ({
  daily: dailyCache.map((list) => list.map(({ id }) => id)).toJS(),
  employee: employeeCache
    .get('ann')
    ?.map((list) => list.map(({ id }) => id))
    .toJS(),
  job: jobCache
    .filter((days) => days.size > 0)
    .map((days) => [...days.keys()])
    .toJS(),
  recorded: recordedDates.map((record) => record.user?.ann).toJS(),
});
const day = (date: string, job: string) => ({
  daily: { [date]: ['w1'] },
  employee: { [date]: ['w1'] },
  job: { [job]: [date] },
  recorded: { [date]: ['w1'] },
});
const nowhere = { daily: {}, employee: {}, job: {}, recorded: {} };

test.each<[AppAction, Partial<WorkDaysState>, object]>([
  [{ type: Types.UPDATE_WORKDAY, workDay, oldWorkDay }, {}, day('2024-03-06', 'wall')],
  [
    { type: Types.EDIT_WORK_DAY_SUCCESS, workDay, oldWorkDay },
    { editWorkDayLoading: false, editWorkDayResult: workDay },
    day('2024-03-06', 'wall'),
  ],
  [{ type: Types.EDIT_WORK_DAY_SUCCESS, oldWorkDay }, { editWorkDayResult: oldWorkDay }, nowhere],
  [{ type: Types.WORK_DAYS_DELETE_REQUEST_SUCCESS, workDay: oldWorkDay }, { deleteSuccess: oldWorkDay }, nowhere],
  [
    { type: Types.WORK_DAYS_ADD_TIMER_SUCCESS, workDayTimer: oldWorkDay },
    { workDayStartTimerSuccess: oldWorkDay },
    day('2024-03-05', 'roof'),
  ],
  [
    { type: Types.WORK_DAYS_EDIT_TIMER_SUCCESS, workDayTimer: workDay, oldWorkDay },
    { timerEditSuccess: true },
    day('2024-03-06', 'wall'),
  ],
  [
    { type: Types.WORK_DAYS_START_STOP_LUNCH_SUCCESS, workDayTimer: workDay, oldWorkDay },
    { startStopLunchSuccess: true },
    day('2024-03-06', 'wall'),
  ],
  [
    { type: Types.WORK_DAYS_END_TIMER_SUCCESS, workDay, oldWorkDay },
    { workDayEndTimerSuccess: true },
    day('2024-03-06', 'wall'),
  ],
])('%o files the work day where it belongs now', (action, status, expected) => {
  const state = run([action], filed);
  expect(state).toMatchObject(status);
  expect(places(state)).toEqual(expected);
});

test('what another page has sent stands in place of what it replaced, until the lists are told', () => {
  const half = { ...work('w1a'), overnightEndId: 'w1b', overnightShiftId: 'w1' };
  const unsent = { replaced: [oldWorkDay, oldWorkDay], waiting: [{ ...half, offline: true }] };
  const [wait, arrive] = [unsent, null].map((next): AppAction => ({ type: Types.WORK_DAYS_UNSENT, unsent: next }));
  const daily = (state: WorkDaysState) => state.dailyCache.get('2024-03-05');
  expect(daily(run([wait!, arrive!], filed))).toEqual([half]);
  const corrected = { ...oldWorkDay, updatedAt: 1 };
  const told: AppAction = { type: Types.UPDATE_WORKDAY, workDay: corrected, oldWorkDay };
  expect(daily(run([wait!, told, arrive!], filed))).toEqual([corrected]);
});

const file = { data: '', name: 'report.pdf', type: 'application/pdf' };
const payPeriod = { start: '2024-03-01', end: '2024-03-15' };
const failure = { error: 'offline' };

test.each<[AppAction, AppAction, loading: string, result: string, error: string]>([
  [
    { type: Types.ADD_WORK_DAY_REQUEST, workDay },
    { type: Types.ADD_WORK_DAY_FAILURE, workDay, ...failure },
    'addWorkDayLoading',
    'addWorkDayResult',
    'addWorkDayError',
  ],
  [
    { type: Types.EDIT_WORK_DAY_REQUEST, workDay },
    { type: Types.EDIT_WORK_DAY_FAILURE, workDay, ...failure },
    'editWorkDayLoading',
    'editWorkDayResult',
    'editWorkDayError',
  ],
  [
    { type: Types.WORK_DAYS_DELETE_REQUEST, workDay },
    { type: Types.WORK_DAYS_DELETE_REQUEST_FAILURE, workDay, ...failure },
    'deleteLoading',
    'deleteSuccess',
    'deleteError',
  ],
  [
    { type: Types.WORK_DAYS_ADD_TIMER, workDay },
    { type: Types.WORK_DAYS_ADD_TIMER_FAILURE, ...failure },
    'workDayStartTimerLoading',
    'workDayStartTimerSuccess',
    'workDayStartTimerError',
  ],
  [
    { type: Types.WORK_DAYS_EDIT_TIMER, workDay, oldWorkDay },
    { type: Types.WORK_DAYS_EDIT_TIMER_FAILURE, ...failure },
    'timerEditLoading',
    'timerEditSuccess',
    'timerEditError',
  ],
  [
    { type: Types.WORK_DAYS_START_STOP_LUNCH, workDay, oldWorkDay },
    { type: Types.WORK_DAYS_START_STOP_LUNCH_FAILURE, ...failure },
    'startStopLunchLoading',
    'startStopLunchSuccess',
    'startStopLunchError',
  ],
  [
    { type: Types.WORK_DAYS_END_TIMER, workDay },
    { type: Types.WORK_DAYS_END_TIMER_FAILURE, ...failure },
    'workDayEndTimerLoading',
    'workDayEndTimerSuccess',
    'workDayEndTimerError',
  ],
  [
    { type: Types.PAY_WORK_DAYS_REQUEST, workDays: {}, userId: 'ann' },
    { type: Types.PAY_WORK_DAYS_REQUEST_FAILURE, userId: 'ann', ...failure },
    'payLoading',
    'paySuccess',
    'payError',
  ],
  [
    { type: Types.EXPORT_PAY_PERIOD, email: 'ann@example.com', payPeriod },
    { type: Types.EXPORT_PAY_PERIOD_FAILURE, ...failure },
    'exportLoading',
    'exportSuccess',
    'exportError',
  ],
])('%o starts afresh and keeps its failure', (request, failed, loading, result, error) => {
  const done = run([
    { type: Types.ADD_WORK_DAY_SUCCESS, workDay },
    { type: Types.EDIT_WORK_DAY_SUCCESS, workDay },
    { type: Types.WORK_DAYS_DELETE_REQUEST_SUCCESS, workDay },
    { type: Types.WORK_DAYS_ADD_TIMER_SUCCESS, workDayTimer: workDay },
    { type: Types.WORK_DAYS_EDIT_TIMER_SUCCESS, workDayTimer: workDay, oldWorkDay },
    { type: Types.WORK_DAYS_START_STOP_LUNCH_SUCCESS, workDayTimer: workDay, oldWorkDay },
    { type: Types.WORK_DAYS_END_TIMER_SUCCESS, workDay, oldWorkDay },
    { type: Types.PAY_WORK_DAYS_REQUEST_SUCCESS, cache: [], userId: 'ann' },
    { type: Types.EXPORT_PAY_PERIOD_SUCCESS, email: '', payPeriod, file },
    failed,
  ]);
  const empty = Reflect.get(initialState, result);
  expect(Reflect.get(done, result)).not.toEqual(empty);
  const requested = run([request], done);
  expect(requested).toMatchObject({ [loading]: true, [result]: empty, [error]: null });
  expect(run([failed], requested)).toMatchObject({ [loading]: false, [result]: empty, [error]: 'offline' });
});

const employeeLoaded = (list: WorkDay[]): AppAction => ({
  type: Types.WORK_DAYS_EMPLOYEE_REQUEST_SUCCESS,
  cache: formatWorkDays(list),
  userId: 'ann',
  formattedDateRange: '2024-03-05-2024-03-06',
  dateRange: { start: '2024-03-05', end: '2024-03-06' },
  extrapolatedDateRange: { start: '2024-03-03', end: '2024-03-09' },
});

test('a load is the whole truth for its weeks, and only for them; unchanged work days stay the same', () => {
  const days = ['2024-03-02', '2024-03-03', '2024-03-05', '2024-03-09', '2024-03-10'];
  const before = run(days.map((date): AppAction => ({ type: Types.ADD_WORK_DAY_SUCCESS, workDay: work(date, date) })));
  const after = run([employeeLoaded([work('2024-03-05', '2024-03-05'), work('new')])], before);
  const cache = after.employeeCache.get('ann');
  expect([...(cache?.keys() ?? [])].sort()).toEqual(['2024-03-02', '2024-03-05', '2024-03-10']);
  expect(cache?.getIn(['2024-03-05', 0])).toBe(before.employeeCache.getIn(['ann', '2024-03-05', 0]));
  expect(run([employeeLoaded([work('2024-03-05', '2024-03-05'), work('new')])], after).employeeCache).toBe(
    after.employeeCache,
  );
});

test('a day that turns out empty leaves the caches', () => {
  const state = run(
    [
      { type: Types.WORK_DAYS_REQUEST_SUCCESS, cache: null, date: '2024-03-05' },
      { type: Types.WORK_DAYS_JOB_REQUEST_SUCCESS, cache: null, jobId: 'roof', date: '2024-03-05' },
    ],
    filed,
  );
  expect(places(state)).toMatchObject({ daily: {}, job: {} });
  expect(state.dailyListState.get('2024-03-05')).toMatchObject({ valid: true });
});

test('pay marks reach the cache of the employee only', () => {
  const cache = formatWorkDays([{ ...oldWorkDay, paid: '2024-03-08' }]);
  const state = run([{ type: Types.PAY_WORK_DAYS_REQUEST_SUCCESS, cache, userId: 'ann' }], filed);
  expect(state.employeeCache.getIn(['ann', '2024-03-05', 0, 'paid'])).toBe('2024-03-08');
  expect(state.dailyCache).toBe(filed.dailyCache);
});

test('recorded dates: one range is marked loading, a load replaces its weeks, a schedule is marked at once', () => {
  const record = (id: string): RecordedDate => ({ user: { ann: [id] } });
  const loaded = (dates: [string, RecordedDate][]): AppAction => ({
    type: Types.RECORDED_DATES_REQUEST_SUCCESS,
    recordedDates: dates,
    formattedDateRange: 'march',
    dateRange: payPeriod,
    extrapolateDateRange: payPeriod,
  });
  const request = (formattedDateRange: string, refresh: boolean): AppAction => ({
    type: Types.RECORDED_DATES_REQUEST,
    formattedDateRange,
    refresh,
    extrapolate: true,
  });
  const loading = run([request('march', true), request('april', true)]);
  expect(loading.recordedDatesLoading).toBe('april');
  expect(run([request('may', false)], loading).recordedDatesLoading).toBeNull();

  const first = run(
    [
      loaded([
        ['2024-03-05', record('w1')],
        ['2024-03-06', record('w2')],
      ]),
    ],
    loading,
  );
  expect(first.recordedDatesLoading).toBeNull();
  const second = run([loaded([['2024-03-06', record('w2')]])], first);
  expect(second.recordedDates.toObject()).toEqual({ '2024-03-06': record('w2') });
  expect(second.recordedDates.get('2024-03-06')).toBe(first.recordedDates.get('2024-03-06'));

  const schedule: Schedule = {
    id: 's1',
    startDate: '2024-03-06',
    endDate: '2024-03-06',
    weekDays: [3],
    repeating: false,
    startTime: '2024-03-06T09:00:00-05:00',
    startHourMin: 9,
    jobId: '',
    address: '',
    employeeIds: ['joe'],
  };
  const saved = run([{ type: Types.ADD_SCHEDULE_REQUEST_SUCCESS, schedule, dates: ['2024-03-06'] }], second);
  expect(saved.recordedDates.get('2024-03-06')?.schedule?.user).toEqual({ joe: ['s1'] });
  const deleted = run([{ type: Types.DELETE_SCHEDULE_REQUEST_SUCCESS, schedule, dates: ['2024-03-06'] }], saved);
  expect(deleted.recordedDates.get('2024-03-06')?.schedule?.user).toEqual({});
});

test.each<AppAction>([{ type: Types.CHANGE_COMPANY }, { type: Types.FIREBASE_AUTH_INACTIVE }])(
  'nothing of a company is left after %o',
  (action) => {
    const email: AppAction = { type: Types.EXPORT_PAY_PERIOD, email: 'ann@example.com', payPeriod };
    expect(run([email, action], filed)).toBe(initialState);
  },
);
