/*
 * Exercises the hook on a fake clock that starts on Saturday, 9 March 2024 at 10:00. Each step
 * moves the clock, at times notes a press, and then reads which period the hook shows. Moving
 * timers lets the minute tick run, while setting the system time only jumps the clock, as sleep
 * does.
 */
import { act, renderHook } from '@testing-library/react';
import { onTestFinished, vi } from 'vitest';
import { notePress } from '@/components/dialogs/doubleTaps';
import { HOUR_MS } from '@/domain/dates/dates';
import { useShownPeriod } from './useShownPeriod';

test('a pay day that was left open goes to the new period, but not under the hands of somebody who pays at midnight', () => {
  vi.useFakeTimers({ now: new Date(2024, 2, 9, 10) });
  onTestFinished(() => void vi.useRealTimers());
  const { result } = renderHook(() => useShownPeriod({ payPeriod: 'weekly', cutOffs: [6] }));
  const last = { start: '2024-02-25', end: '2024-03-02' };
  act(() => result.current[1](last));
  const findAfter = (hours: number) => {
    act(() => void vi.advanceTimersByTime(hours * HOUR_MS));
    return result.current[0];
  };
  // Ten o'clock plus 13.8 hours is 23:48, so the press below falls twelve minutes before midnight
  // and the next look at 00:18.
  expect(findAfter(13.8)).toEqual(last);
  notePress();
  expect(findAfter(0.5)).toEqual(last);
  expect(findAfter(8)).toEqual({ start: '2024-03-10', end: '2024-03-16' });

  // The device has slept for a week.
  vi.setSystemTime(new Date(2024, 2, 18, 8));
  // This press comes before the first tick after the jump, so it must not count as use that holds
  // the old period.
  notePress();
  expect(findAfter(0.1)).toEqual({ start: '2024-03-17', end: '2024-03-23' });
  vi.setSystemTime(new Date(2024, 2, 19, 8));
  act(() => result.current[1](last));
  expect(findAfter(0.1)).toEqual(last);
  expect(findAfter(4)).toEqual(last);

  // Paid a moment before midnight, after a quiet evening.
  vi.setSystemTime(new Date(2024, 2, 19, 23, 59, 40));
  act(() => result.current[1](last));
  expect(findAfter(0.1)).toEqual(last);
});
