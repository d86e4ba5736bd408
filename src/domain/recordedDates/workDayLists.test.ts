// oxlint-disable-next-line no-restricted-imports -- the store's own maps are what these rules are given
import { Map as ImmutableMap } from 'immutable';
import type { Company } from '../records/company';
import type { WorkDay } from '../records/workDay';
import { compareWorkDays } from './compareWorkDays';
import { addToWorkDaysCache, deleteFromWorkDaysCache, formatWorkDays, updateWorkDaysCache } from './workDaysCache';

function workDay(id: string, fields: Partial<WorkDay> = {}): WorkDay {
  return { id, employeeID: 'e1', date: '2024-03-05', queryDate: '2024-03-05', duration: 0, ...fields };
}

type Days = ImmutableMap<string, WorkDay[]>;
const empty = {
  dailyCache: ImmutableMap<string, WorkDay[]>(),
  employeeCache: ImmutableMap<string, Days>(),
  jobCache: ImmutableMap<string, Days>(),
};

test('a work day moves between the lists of its day, employee and job', () => {
  const [a, b] = [workDay('a', { jobId: 'j1' }), workDay('b', { jobId: '' })];
  const filed = [a, b].reduce((caches, entry) => updateWorkDaysCache(caches, entry, null), empty);
  expect(filed.dailyCache.get('2024-03-05')).toEqual([a, b]);
  expect(filed.jobCache.toJS()).toEqual({ j1: { '2024-03-05': [a] } });

  const moved = workDay('a', { employeeID: 'e2', queryDate: '2024-03-06', jobId: 'j2' });
  const after = updateWorkDaysCache(filed, moved, a);
  expect(after.dailyCache.toJS()).toEqual({ '2024-03-05': [b], '2024-03-06': [moved] });
  expect(after.employeeCache.toJS()).toEqual({ e1: { '2024-03-05': [b] }, e2: { '2024-03-06': [moved] } });
  // A job keeps its map when its last day is gone.
  expect(after.jobCache.toJS()).toEqual({ j1: {}, j2: { '2024-03-06': [moved] } });

  const edited = updateWorkDaysCache(filed, { ...a, duration: 5 }, a).dailyCache.get('2024-03-05');
  expect(edited?.map(({ id }) => id)).toEqual(['b', 'a']);
  const saved = updateWorkDaysCache(filed, { ...a, duration: 5 }, null).dailyCache.get('2024-03-05');
  expect(saved?.map(({ id }) => id)).toEqual(['a', 'b']);
  expect(deleteFromWorkDaysCache(filed.dailyCache, ['2024-03-05'], workDay('c'))).toBe(filed.dailyCache);
  expect(addToWorkDaysCache(a)()).toEqual([a]);
});

test('loaded work days are filed by day', () => {
  const [a, b] = [workDay('a'), workDay('b', { queryDate: '2024-03-04' })];
  expect([...formatWorkDays([a, b])]).toEqual([
    ['2024-03-05', [a]],
    ['2024-03-04', [b]],
  ]);
  expect(formatWorkDays(null).size).toBe(0);
});

test('work days have one order, from whichever side two of them are compared', () => {
  const company: Company = { pin: 'p', owner: 'boss', name: '', displayName: 'Zoe' };
  const employees = { e1: { id: 'e1', name: 'émile' }, e2: { id: 'e2', name: 'Fay' } };
  const start = (hour: number) => ({ startTime: `2024-03-05T0${hour}:00:00-05:00` });
  const ordered = [
    workDay('next day', { queryDate: '2024-03-06', employeeID: 'gone' }),
    workDay('émile at 7', start(7)),
    workDay('émile at 8, saved last', { ...start(8), updatedAt: 2 }),
    workDay('émile at 8', start(8)),
    workDay('Fay at 6', { ...start(6), employeeID: 'e2' }),
    workDay('the owner', { ...start(5), employeeID: 'boss' }),
    workDay('unnamed at 5', { ...start(5), employeeID: 'gone' }),
    workDay('unnamed at 9', { ...start(9), employeeID: 'gone' }),
    workDay('Fay without times, saved last', { employeeID: 'e2', updatedAt: 9 }),
    workDay('émile without times', { updatedAt: 8 }),
    workDay('unnamed without times', { employeeID: 'gone', updatedAt: 10 }),
  ];
  ordered.forEach((a, i) =>
    ordered.forEach((b, j) => expect(Math.sign(compareWorkDays(company, employees, a, b))).toBe(Math.sign(i - j))),
  );
});
