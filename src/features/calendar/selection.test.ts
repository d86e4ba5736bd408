import { onTestFinished, vi } from 'vitest';
import { DateKeys } from '@/domain/constants';
import { createStore } from '@/store/createStore';
import { changeDate, getSelectedDay, startNewDay } from './selection';

test('a screen that is opened shows today, unless another day was chosen on the same date', () => {
  vi.useFakeTimers({ now: new Date(2024, 2, 5, 20) });
  onTestFinished(() => void vi.useRealTimers());
  const { dispatch, getState } = createStore();
  const open = () => {
    dispatch(startNewDay(DateKeys.employee));
    return getSelectedDay(getState(), DateKeys.employee);
  };
  expect(open()).toBe('2024-03-05');
  vi.setSystemTime(new Date(2024, 2, 6, 7));
  expect(open()).toBe('2024-03-06');
  dispatch(changeDate(DateKeys.employee, '2024-03-05'));
  expect(open()).toBe('2024-03-05');

  vi.setSystemTime(new Date(2024, 2, 7, 7));
  expect(open()).toBe('2024-03-07');

  // After a night, its day is on show until the morning.
  vi.setSystemTime(new Date(2024, 2, 8, 0, 30));
  dispatch(changeDate(DateKeys.employee, '2024-03-07'));
  vi.setSystemTime(new Date(2024, 2, 8, 1));
  expect(open()).toBe('2024-03-07');
  vi.setSystemTime(new Date(2024, 2, 8, 10));
  expect(open()).toBe('2024-03-08');
});
