import { act, renderHook } from '@testing-library/react';
import { type ReactNode, useState } from 'react';
import { Provider } from 'react-redux';
import { afterEach, beforeEach, vi } from 'vitest';
import { MINUTE_MS } from '@/domain/dates/dates';
import { buildDefaultWorkDay } from '@/domain/workDays/defaultWorkDay';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { useNewDay } from './useNewDay';

beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 2, 5, 23, 59, 30) }));
afterEach(() => void vi.useRealTimers());

function show(firstDay: string, isEditing: boolean) {
  const goToDay = vi.fn<(day: string) => void>();
  const store = createStore();
  const planner = renderHook(
    (props) => {
      const [shownDay, setShownDay] = useState(firstDay);
      goToDay.mockImplementation(setShownDay);
      useNewDay(shownDay, props.isEditing, goToDay);
    },
    {
      initialProps: { isEditing },
      wrapper: ({ children }: { children: ReactNode }) => <Provider store={store}>{children}</Provider>,
    },
  );
  return { goToDay, store, ...planner };
}

test.each([
  ['a planner on today goes on at midnight', '2024-03-05', false, [['2024-03-06']]],
  ['one on another day stays', '2024-03-04', false, []],
  ['one behind an open editor stays', '2024-03-05', true, []],
])('%s, with the window in front all the time', (_name, shownDay, isEditing, expected) => {
  const { goToDay } = show(shownDay, isEditing);
  act(() => void vi.advanceTimersByTime(MINUTE_MS));
  expect(goToDay.mock.calls).toEqual(expected);
});

test.each([
  [
    'ends a night shift stays on its day, and chooses it anew for when they come back',
    ActionTypes.WORK_DAYS_END_TIMER_SUCCESS,
    '2024-03-05',
  ],
  ['begins a break in a night shift stays on its day', ActionTypes.WORK_DAYS_START_STOP_LUNCH_SUCCESS, '2024-03-05'],
  ['has left a card open over night goes on to the new day', undefined, '2024-03-06'],
])('who %s', (_, type, expected) => {
  const { rerender, goToDay, store } = show('2024-03-05', true);
  act(() => void vi.advanceTimersByTime(MINUTE_MS));
  expect(goToDay).not.toHaveBeenCalled();
  const workDay = buildDefaultWorkDay('pin', 'eve', '2024-03-05', 'eve');
  if (type) store.dispatch({ type, workDay, workDayTimer: workDay, oldWorkDay: workDay });
  rerender({ isEditing: false });
  expect(goToDay.mock.calls).toEqual([[expected]]);
});
