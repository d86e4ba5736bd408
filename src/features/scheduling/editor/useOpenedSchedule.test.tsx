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

test.each([
  { name: 'deleted', stored: null, problem: 'common:deleted' },
  {
    name: 'moved to another day',
    stored: { ...shift, startDate: TUE, endDate: TUE, weekDays: [2] },
    problem: 'common:deleted',
  },
  { name: 'still on its way into the store', stored: shift, problem: undefined },
])('a notice may be older than its schedule, which is $name', async ({ stored, problem }) => {
  server.schedule = stored;
  const store = createStore();
  // The device knows it from the chat of a task.
  store.dispatch({
    type: ActionTypes.LOAD_SCHEDULES_SUCCESS,
    date: TUE,
    schedules: ['s'],
    scheduleCache: [['s', shift]],
  });
  const wrapper = ({ children }: { children: ReactNode }) => <Provider store={store}>{children}</Provider>;
  const { result } = renderHook(() => useOpenedSchedule('s', MON), { wrapper });
  await act(async () => {});
  expect(result.current).toEqual({ stored: undefined, problem });

  const load = { type: ActionTypes.LOAD_SCHEDULES_SUCCESS, date: MON, scheduleCache: [] } as const;
  act(() => void store.dispatch({ ...load, schedules: ['s'] }));
  expect(result.current).toEqual({ stored: shift, problem: undefined });
});
