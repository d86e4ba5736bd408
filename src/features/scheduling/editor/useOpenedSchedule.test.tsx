import { act, renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import type { Schedule } from '@/domain/records/schedule';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { useOpenedSchedule } from './useOpenedSchedule';

const [MON, TUE] = ['2024-03-04', '2024-03-05'];
const shift: Schedule = {
  id: 's',
  startDate: MON,
  endDate: MON,
  weekDays: [1],
  repeating: false,
  startTime: 'Mon Mar 04 2024 08:00:00 GMT-0500',
  startHourMin: 8,
  jobId: '',
  address: '',
  employeeIds: ['eve'],
};
const server = vi.hoisted((): { schedule: Schedule | null } => ({ schedule: null }));
vi.mock('../operations/getSchedule', () => ({ getSchedule: async () => server.schedule }));

const later = { ...shift, startDate: TUE, endDate: TUE, weekDays: [2] };
const other: Schedule = { ...shift, id: 'other' };

test.each([
  { name: 'deleted', stored: null, others: [], problem: 'common:deleted' },
  {
    name: "deleted beside a colleague's",
    stored: null,
    others: [{ ...other, employeeIds: ['ben'] }],
    problem: 'common:deleted',
  },
  {
    name: "a colleague's and deleted on a day with own work",
    people: ['ben'],
    stored: null,
    others: [other],
    problem: 'common:deleted',
  },
  { name: 'replaced by another one', stored: null, others: [other], problem: 'replaced' },
  { name: 'moved to another day', stored: later, others: [], problem: 'replaced' },
  { name: 'still on its way into the store', stored: shift, others: [] },
])('a notice may be older than its schedule, which is $name', async ({ people = ['eve'], stored, others, problem }) => {
  server.schedule = stored;
  const { activeUser, ...state } = createStore().getState();
  const store = createStore({ ...state, activeUser: { ...activeUser, data: { ...activeUser.data, id: 'eve' } } });
  const load = (date: string, schedules: Schedule[]) =>
    store.dispatch({
      type: ActionTypes.LOAD_SCHEDULES_SUCCESS,
      date,
      schedules: schedules.map(({ id }) => id),
      scheduleCache: schedules.map((schedule) => [schedule.id, schedule]),
    });
  // The device knows it from the chat of a task.
  load(TUE, [{ ...shift, employeeIds: people }]);
  const wrapper = ({ children }: { children: ReactNode }) => <Provider store={store}>{children}</Provider>;
  const { result } = renderHook(() => useOpenedSchedule('s', MON), { wrapper });
  await act(async () => {});
  // Nobody is told of a deletion before the day shows what has come in its place.
  expect(result.current.problem).not.toBe('common:deleted');
  act(() => void load(MON, others));
  expect(result.current).toEqual({ stored: undefined, problem });

  act(() => void load(MON, [shift]));
  expect(result.current).toEqual({ stored: shift, problem: undefined });
});
