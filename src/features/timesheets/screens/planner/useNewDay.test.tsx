import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, vi } from 'vitest';
import { MINUTE_MS } from '@/domain/dates/dates';
import { useNewDay } from './useNewDay';

beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 2, 5, 23, 59, 30) }));
afterEach(() => void vi.useRealTimers());

test.each([
  ['a planner on today goes on at midnight', '2024-03-05', false, ['2024-03-06']],
  ['one on another day stays', '2024-03-04', false, []],
  ['one behind an open editor stays', '2024-03-05', true, []],
])('%s, with the window in front all the time', (_name, shownDay, isEditing, days) => {
  const goToDay = vi.fn();
  renderHook(() => useNewDay(shownDay, isEditing, goToDay));
  act(() => void vi.advanceTimersByTime(MINUTE_MS));
  expect(goToDay.mock.calls.flat()).toEqual(days);
});
