import { act, renderHook } from '@testing-library/react';
import { useEffect, useState } from 'react';
import { afterEach, beforeEach, vi } from 'vitest';
import { MINUTE_MS } from '@/domain/dates/dates';
import { useNewDay } from './useNewDay';

beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 2, 5, 23, 59, 30) }));
afterEach(() => void vi.useRealTimers());

function show(firstDay: string, isEditing: boolean) {
  const days: string[] = [];
  const planner = renderHook(
    (props) => {
      const [shownDay, goToDay] = useState(firstDay);
      useEffect(() => void days.push(shownDay), [shownDay]);
      return useNewDay(shownDay, props.isEditing, goToDay);
    },
    { initialProps: { isEditing } },
  );
  return { days, ...planner };
}

test.each([
  ['a planner on today goes on at midnight', '2024-03-05', false, ['2024-03-05', '2024-03-06']],
  ['one on another day stays', '2024-03-04', false, ['2024-03-04']],
  ['one behind an open editor stays', '2024-03-05', true, ['2024-03-05']],
])('%s, with the window in front all the time', (_name, shownDay, isEditing, expected) => {
  const { days } = show(shownDay, isEditing);
  act(() => void vi.advanceTimersByTime(MINUTE_MS));
  expect(days).toEqual(expected);
});

test('who ends a night shift comes back to the new day, on which the next one can start', () => {
  const { days, rerender, result } = show('2024-03-05', true);
  act(() => void vi.advanceTimersByTime(MINUTE_MS));
  rerender({ isEditing: false });
  expect(days).toEqual(['2024-03-05', '2024-03-06']);

  act(() => result.current('2024-03-05'));
  rerender({ isEditing: true });
  rerender({ isEditing: false });
  expect(days.slice(2)).toEqual(['2024-03-05', '2024-03-06']);
});
