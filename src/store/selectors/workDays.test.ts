import { Map } from 'immutable';
import { vi } from 'vitest';
import { type Company, NO_COMPANY } from '@/domain/records/company';
import type { Holiday } from '@/domain/records/holiday';
import type { Employee } from '@/domain/records/people';
import type { RecordedDate } from '@/domain/records/recordedDate';
import type { WorkDay } from '@/domain/records/workDay';
import { calculateWorkDayTotals } from '@/domain/totals/calculateWorkDayTotals';
import { ActionTypes } from '../actionTypes';
import { createStore } from '../createStore';
import type { RootState } from '../rootReducer';
import type { SelectorProps } from './props';
import { daysOffArrived } from './seenBy';
import { numberOfSchedules, numberOfWorkDays, recordedDatesLoading, recordedSingleDate } from './recordedDates';
import { selectShownTotals } from './shownTotals';
import {
  getJobDateRange,
  mapWorkDaysSections,
  workDaysDaily,
  workDaysEmployee,
  workDaysJob,
  workDaysJobFullHistory,
  workDaysJobSections,
} from './workDayLists';
import { workDaysDailyDateRange, workDaysDailyStartOfWeek } from './workDayRanges';
import {
  selectWorkDayTotalsScope,
  workDayDailyTotals,
  workDayEmployeeTotals,
  workDayJobTotals,
  workDayTotalsCache,
  workDayTotalsCacheLoading,
} from './workDayTotals';

vi.mock(import('@/domain/totals/calculateWorkDayTotals'), async (load) => {
  const { calculateWorkDayTotals } = await load();
  return { calculateWorkDayTotals: vi.fn(calculateWorkDayTotals) };
});

const march = { start: '2024-03-01', end: '2024-03-15' };
const april = { start: '2024-04-01', end: '2024-04-15' };
const hour = 3_600_000;

const company: Company = {
  ...NO_COMPANY,
  pin: 'c',
  owner: 'owner',
  overtimeSettings: { enabled: true, type: 'weekly', cutOffHours: 40, percentIncrease: 1.5 },
};
const employee = (id: string, roleId: string): Employee => ({ id, name: id, wage: '10', roleId });
const work = (id: string, employeeID: string, queryDate: string, jobId = 'roof'): WorkDay => ({
  id,
  employeeID,
  jobId,
  queryDate,
  date: queryDate,
  duration: hour,
  updatedAt: 100,
});

const ann5 = work('a5', 'ann', '2024-03-05');
const joe5 = work('j5', 'joe', '2024-03-05', 'wall');
const ann6 = work('a6', 'ann', '2024-03-06');
const joeApril = work('j10', 'joe', '2024-04-10', 'wall');
const schedule = { user: { joe: ['s1'] }, job: { wall: ['s1'] } };

/** A company whose ann paints and whose joe builds, with their work days filed. */
function startCompany(change: Partial<RootState['roles']> = {}) {
  const initial = createStore().getState();
  const store = createStore({
    ...initial,
    company: { ...initial.company, data: company },
    employees: { ...initial.employees, data: { ann: employee('ann', 'painter'), joe: employee('joe', 'builder') } },
    roles: { ...initial.roles, ...change },
  });
  for (const workDay of [ann5, joe5, ann6, joeApril])
    store.dispatch({ type: ActionTypes.ADD_WORK_DAY_SUCCESS, workDay });
  return store;
}
const state = startCompany().getState();
const builders = startCompany({ selectedRoleId: 'builder' }).getState();

test('a clock-in recomputes only what shows its own day, employee, job or range', () => {
  const { dispatch, getState } = startCompany();
  const workDays = [joe5];
  const others: [(state: RootState, props: SelectorProps) => unknown, SelectorProps][] = [
    [workDaysDaily, { currentDate: '2024-03-06' }],
    [workDaysEmployee, { currentDate: '2024-03-05', userId: 'joe' }],
    [workDaysEmployee, { currentDate: '2024-03-06', userId: 'ann' }],
    [workDaysJob, { currentDate: '2024-03-05', jobId: 'wall' }],
    [workDaysJobSections, { jobId: 'wall' }],
    [mapWorkDaysSections, { workDays }],
    [recordedSingleDate, { currentDate: '2024-03-06' }],
    [workDaysDailyDateRange, { dateRange: april }],
    [workDayDailyTotals, { dateRange: april }],
    [workDayEmployeeTotals, { dateRange: march, userId: 'joe' }],
    [workDayJobTotals, { dateRange: march, jobId: 'wall' }],
  ];
  const own: typeof others = [
    [workDaysDaily, { currentDate: '2024-03-05' }],
    [workDaysEmployee, { currentDate: '2024-03-05', userId: 'ann' }],
    [recordedSingleDate, { currentDate: '2024-03-05' }],
    [workDayDailyTotals, { dateRange: march }],
    [workDayEmployeeTotals, { dateRange: march, userId: 'ann' }],
  ];
  const read = (list: typeof others) => list.map(([select, props]) => select(getState(), props));
  const before = [read(others), read(own)];
  vi.mocked(calculateWorkDayTotals).mockClear();

  dispatch({ type: ActionTypes.WORK_DAYS_ADD_TIMER_SUCCESS, workDayTimer: work('new', 'ann', '2024-03-05') });
  read(others).forEach((result, index) => expect(result).toBe(before[0]?.[index]));
  expect(calculateWorkDayTotals).not.toHaveBeenCalled();
  read(own).forEach((result, index) => expect(result).not.toBe(before[1]?.[index]));
  expect(calculateWorkDayTotals).toHaveBeenCalledTimes(2);
});

const record: RecordedDate = { user: { ann: ['a5'] }, job: { roof: ['a5'] }, timeOff: { zoe: [1] }, schedule };

test.each<[string, RootState, SelectorProps, boolean]>([
  ['its own day', state, {}, true],
  ['an empty cell', state, { formattedDate: undefined }, false],
  ['a job that is worked on', state, { jobId: 'roof' }, true],
  ['a job that is scheduled', state, { jobId: 'wall' }, true],
  ['a job with nothing on a day when somebody is off', state, { jobId: 'yard' }, true],
  ['a job with nothing for a user who is not off', state, { jobId: 'yard', userId: 'ann' }, false],
  ['a user without anything', state, { userId: 'tom' }, false],
  ['a role that is scheduled', builders, {}, true],
  ['a user of another role', builders, { userId: 'ann' }, true],
])('a day shows in the calendar of %s: %#', (_, { workDays, ...rest }, props, isShown) => {
  const recordedDates = Map({ '2024-03-05': record });
  const shown = recordedSingleDate(
    { ...rest, workDays: { ...workDays, recordedDates } },
    { currentDate: '2024-03-05', ...props },
  );
  expect(shown).toBe(isShown ? record : undefined);
});

test('counts of a day follow the role unless a user is given', () => {
  const dispatched = startCompany({ selectedRoleId: 'painter' }).getState();
  const workDays = { ...dispatched.workDays, recordedDates: Map({ '2024-03-05': { ...record, schedule } }) };
  const count = (props: SelectorProps) => {
    const all = { currentDate: '2024-03-05', ...props };
    return [numberOfWorkDays({ ...dispatched, workDays }, all), numberOfSchedules({ ...dispatched, workDays }, all)];
  };
  expect([count({}), count({ userId: 'joe' }), count({ jobId: 'wall' })]).toEqual([
    [1, 0],
    [0, 1],
    [0, 0],
  ]);
});

test('lists are in order, and filtered by role where they show several people', () => {
  const ids = (list: WorkDay[]) => list.map(({ id }) => id);
  const march5 = { currentDate: '2024-03-05' };
  expect(ids(workDaysDaily(state, march5))).toEqual(['a5', 'j5']);
  expect(ids(workDaysDaily(builders, march5))).toEqual(['j5']);
  expect(ids(workDaysJob(builders, { ...march5, jobId: 'roof' }))).toEqual([]);
  expect(ids(workDaysEmployee(builders, { ...march5, userId: 'ann' }))).toEqual(['a5']);
  expect(workDaysDaily(state, { currentDate: '2024-03-20' })).toBe(workDaysJob(state, march5));
});

test("a job's history spans its work days", () => {
  expect(workDaysJobFullHistory(state, { jobId: 'wall' })).toEqual([joe5, joeApril]);
  expect(getJobDateRange(state, { jobId: 'wall' })).toEqual({ start: '2024-03-05', end: '2024-04-10' });
  expect(getJobDateRange(state, { jobId: 'yard' })).toBeUndefined();
  expect(workDaysJobSections(state, { jobId: 'wall' }).map(({ title }) => title)).toEqual(['2024-04-10', '2024-03-05']);
});

test.each([
  ['older than the cache', { updatedAt: 99 }, 100],
  ['without a time', { updatedAt: undefined }, 100],
  ['newer than the cache', { updatedAt: 101 }, 101],
])('a given work day %s', (_, change, updatedAt) => {
  const sections = mapWorkDaysSections(state, { workDays: [{ ...ann5, ...change }] });
  expect(sections).toMatchObject([{ title: '2024-03-05', data: [{ updatedAt }] }]);
});

test.each<[string, Company, string, string[]]>([
  ['within a week', company, '2024-03-06', ['a5', 'j5']],
  ['on a Sunday', company, '2024-03-10', []],
  ['without weekly overtime', { ...company, overtimeSettings: undefined }, '2024-03-06', []],
])('the week before a range that begins %s', (_, data, start, ids) => {
  const dateRange = { start, end: '2024-03-15' };
  const workDays = workDaysDailyStartOfWeek({ ...state, company: { ...state.company, data } }, { dateRange });
  expect(workDays.map(({ id }) => id)).toEqual(ids);
});

test('totals on the device: a user stands for themself, a job has no holiday pay', () => {
  const holiday: Holiday = {
    date: '2024-03-08',
    title: '',
    percentIncrease: 1,
    statPay: [{ employeeId: 'ann', hours: '8' }],
  };
  const withHoliday = { ...builders, holidays: { ...builders.holidays, data: Map({ '2024-03-08': holiday }) } };
  const cost = (select: typeof workDayDailyTotals, props: SelectorProps) =>
    select(withHoliday, { dateRange: march, ...props }).cost;
  expect(cost(workDayDailyTotals, {})).toBe(10);
  expect(cost(workDayDailyTotals, { userId: 'ann' })).toBe(100);
  expect(cost(workDayEmployeeTotals, { userId: 'ann' })).toBe(100);
  expect(cost(workDayJobTotals, { jobId: 'roof', userId: 'ann' })).toBe(20);
  expect(cost(workDayEmployeeTotals, { userId: 'tom' })).toBe(0);
});

test("totals of the server are read with the scope in which they are asked for: the selected role's", () => {
  const store = startCompany({ selectedRoleId: 'builder' });
  const props = { dateRange: march, userId: 'joe' };
  const scope = selectWorkDayTotalsScope(store.getState(), props);
  expect(scope).toEqual({ ...march, role: 'builder', job: null, employee: 'joe' });
  const hash = JSON.stringify({ companyPin: 'c', ...scope });
  store.dispatch({ type: ActionTypes.WORKDAY_TOTALS_LOADING, hash });
  store.dispatch({ type: ActionTypes.WORKDAY_TOTALS_LOADING, hash });
  expect(workDayTotalsCacheLoading(store.getState(), props)).toBe(true);
  expect(workDayTotalsCache(store.getState(), props).cost).toBe(0);
  const totals = { cost: 30, employeeTotals: { joe: { cost: 20 } } };
  store.dispatch({ type: ActionTypes.WORKDAY_TOTALS_SUCCESS, hash, totals });
  expect(workDayTotalsCacheLoading(store.getState(), props)).toBe(false);
  expect(workDayTotalsCache(store.getState(), props)).toBe(totals.employeeTotals.joe);
});

test('only the range marked loading shows as loading', () => {
  const store = startCompany();
  const request = { formattedDateRange: '2024-03-01-2024-03-15', refresh: true, extrapolate: true };
  store.dispatch({ type: ActionTypes.RECORDED_DATES_REQUEST, ...request });
  const isLoading = (dateRange?: SelectorProps['dateRange']) => recordedDatesLoading(store.getState(), { dateRange });
  expect([march, april, { start: '', end: '' }, undefined].map(isLoading)).toEqual([true, false, false, false]);
});

test.each([
  ['twiceMonthly', true],
  ['weekly', false],
  ['biWeekly', false],
] as const)("with %s pay a day's totals wait for the days before it: %s", (payPeriod, loading) => {
  const [store, date] = [createStore(), '2024-03-06'];
  store.dispatch({ type: ActionTypes.CHANGE_COMPANY, company: { ...company, payPeriod } });
  const dateRange = { start: date, end: date };
  store.dispatch({ type: ActionTypes.WORK_DAYS_REQUEST_SUCCESS, date, cache: null });
  for (const action of daysOffArrived(dateRange)) store.dispatch(action);
  expect(selectShownTotals(store.getState(), { dateRange }).loading).toBe(loading);
});

test("a day's totals wait for its holidays and its leave, and tell when these cannot be loaded", () => {
  const [store, date] = [createStore(), '2024-03-06'];
  const dateRange = { start: date, end: date };
  const shown = () => {
    const { loading, failed } = selectShownTotals(store.getState(), { dateRange });
    return failed ? 'failed' : loading ? 'loading' : 'known';
  };
  store.dispatch({ type: ActionTypes.WORK_DAYS_REQUEST_SUCCESS, date, cache: null });
  store.dispatch({ type: ActionTypes.RANGE_ARRIVED, range: { ...dateRange, records: 'holidays' } });
  expect(shown()).toBe('loading');
  const leave = { range: { start: '2024-03-01', end: '2024-03-31', records: 'leave' } } as const;
  store.dispatch({ type: ActionTypes.RANGE_FAILED, ...leave, error: 'timeout' });
  expect(shown()).toBe('failed');
  store.dispatch({ type: ActionTypes.RANGE_ARRIVED, ...leave });
  expect(shown()).toBe('known');
});
