/*
 * Checks when a planner moves to the new day by itself and when it keeps the chosen one. Each test
 * runs the hook on a real store with a faked clock: a day is chosen, time passes, perhaps with a
 * press, a key or a save in between, and the day is read back from the store.
 */
import { act, fireEvent, renderHook } from '@testing-library/react';
import { type ReactNode, useLayoutEffect } from 'react';
import { Provider } from 'react-redux';
import { afterEach, beforeEach, vi } from 'vitest';
import { isStrayTap } from '@/components/dialogs/doubleTaps';
import '@/components/dialogs/tapGuard';
import { DateKeys } from '@/domain/constants';
import { DAY_MS, MINUTE_MS } from '@/domain/dates/dates';
import { buildDefaultWorkDay } from '@/domain/workDays/defaultWorkDay';
import { changeDate, getSelectedDay, startNewDay } from '@/features/calendar';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { useNewDay } from './useNewDay';

// Half a minute before midnight on 5 March, as months count from 0: one minute more and it is the
// 6th. Tests that start at another hour set the clock again.
beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 2, 5, 23, 59, 30) }));
afterEach(() => void vi.useRealTimers());

/**
 * Not `DateKeys.employee`, which the hook exempts from going back to today after a while without
 * use.
 */
const KEY = DateKeys.activeUser;

function show(firstDay: string, isEditing: boolean) {
  const store = createStore();
  // Comes before the hook is mounted, because its first effect already looks at the chosen day.
  store.dispatch(changeDate(KEY, firstDay));
  const planner = renderHook((props) => useNewDay(KEY, props.isEditing), {
    initialProps: { isEditing },
    wrapper: ({ children }: { children: ReactNode }) => <Provider store={store}>{children}</Provider>,
  });
  return { store, shownDay: () => getSelectedDay(store.getState(), KEY), ...planner };
}

test.each([
  ['a planner on today goes on at midnight', '2024-03-05', false, '2024-03-06'],
  ['one on another day stays', '2024-03-04', false, '2024-03-04'],
  ['one behind an open editor stays', '2024-03-05', true, '2024-03-05'],
])('%s, with the window in front all the time', (_name, day, isEditing, expected) => {
  const { shownDay } = show(day, isEditing);
  act(() => void vi.advanceTimersByTime(MINUTE_MS));
  expect(shownDay()).toBe(expected);
});

// From 23:59:30 on the 5th, a day and a minute lead to 00:00:30 on the 7th, so two midnights pass.
test('one that was left on another day goes on to the next one', () => {
  const { shownDay } = show('2024-03-04', false);
  act(() => void vi.advanceTimersByTime(DAY_MS + MINUTE_MS));
  expect(shownDay()).toBe('2024-03-07');
});

// Each case lasts 70 minutes in all. A press after 30 leaves only 40 without use, which is too
// short to count as left; the full 70 are enough, but not for a day that is still to come.
test.each([
  ['comes back in the evening sees today', '2024-03-04', 0, '2024-03-05'],
  ['has gone on working sees the day that they have chosen', '2024-03-04', 30, '2024-03-04'],
  ['plans days to come finds them again', '2024-03-07', 0, '2024-03-07'],
])('whoever has looked at another day in the morning and %s', (_, day, pressedAfter, expected) => {
  vi.setSystemTime(new Date(2024, 2, 5, 9));
  const { shownDay } = show(day, false);
  act(() => void vi.advanceTimersByTime(pressedAfter * MINUTE_MS));
  // Called for its effect, not its result: it registers the press that the hook later asks for
  // with `getLastPress`.
  if (pressedAfter > 0) isStrayTap({ x: 0, y: 0, time: 0 });
  act(() => void vi.advanceTimersByTime((70 - pressedAfter) * MINUTE_MS));
  expect(shownDay()).toBe(expected);
});

test('keys count as use, too', () => {
  vi.setSystemTime(new Date(2024, 2, 8, 9));
  const { shownDay } = show('2024-03-04', false);
  act(() => void vi.advanceTimersByTime(40 * MINUTE_MS));
  fireEvent.keyDown(document.body, { key: 'Enter' });
  act(() => void vi.advanceTimersByTime(30 * MINUTE_MS));
  expect(shownDay()).toBe('2024-03-04');
});

test('a link opens its day where another one was left', () => {
  vi.setSystemTime(new Date(2024, 2, 5, 9));
  const { store, shownDay, unmount } = show('2024-03-04', false);
  unmount();
  vi.setSystemTime(new Date(2024, 2, 5, 19));
  const openLink = () => {
    // Layout effects run before the hook's own effects, so the link's day is in the store when the
    // hook first looks. A day remembered from the render would still be the 4th, left ten hours
    // ago, and today would replace the link's choice.
    useLayoutEffect(() => void store.dispatch(changeDate(KEY, '2024-03-01')), []);
    useNewDay(KEY, false);
  };
  renderHook(openLink, { wrapper: ({ children }) => <Provider store={store}>{children}</Provider> });
  expect(shownDay()).toBe('2024-03-01');
});

test('whoever wakes up a planner and chooses yesterday stays there when the minute is over', () => {
  const { store, shownDay } = show('2024-03-05', false);
  // Moves the clock without firing timers, so the hook still takes the 5th for today when that day
  // is chosen. The next minute finds the shown day equal to the old today, and only the choice
  // made on the 6th keeps it.
  vi.setSystemTime(new Date(2024, 2, 6, 8));
  act(() => void store.dispatch(changeDate(KEY, '2024-03-05')));
  act(() => void vi.advanceTimersByTime(MINUTE_MS));
  expect(shownDay()).toBe('2024-03-05');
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
  const { rerender, shownDay, store } = show('2024-03-05', true);
  act(() => void vi.advanceTimersByTime(MINUTE_MS));
  expect(shownDay()).toBe('2024-03-05');
  const workDay = buildDefaultWorkDay('pin', 'eve', '2024-03-05', 'eve');
  // The same record goes under three names, so that one action serves both types. Without a type
  // nothing is saved, and closing the editor lets the planner follow the date.
  if (type) store.dispatch({ type, workDay, workDayTimer: workDay, oldWorkDay: workDay });
  rerender({ isEditing: false });
  // The planner's editors dispatch this when somebody returns to the app; it must not undo the
  // choice that closing the editor has just renewed.
  store.dispatch(startNewDay(KEY));
  expect(shownDay()).toBe(expected);
});
