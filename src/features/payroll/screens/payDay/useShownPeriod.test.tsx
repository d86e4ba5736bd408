import { act, renderHook } from '@testing-library/react';
import { onTestFinished, vi } from 'vitest';
import { useShownPeriod } from './useShownPeriod';

test('a pay day that was left open goes to the new period on another day, and stays on a chosen one until then', () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2024, 2, 9, 10) });
  onTestFinished(() => void vi.useRealTimers());
  const { result } = renderHook(() => useShownPeriod({ payPeriod: 'weekly' }));
  const [current] = result.current;
  const last = { start: '2024-02-20', end: '2024-02-26' };
  act(() => result.current[1](last));
  const comeBack = (time: Date) => {
    vi.setSystemTime(time);
    act(() => void window.dispatchEvent(new Event('focus')));
    return result.current[0];
  };
  expect(comeBack(new Date(2024, 2, 9, 18))).toEqual(last);
  expect(comeBack(new Date(2024, 2, 16, 10)).start > current.end).toBe(true);
});
