import { onTestFinished, vi } from 'vitest';
import { DateKeys } from '@/domain/constants';
import { createStore } from '@/store/createStore';
import { changeDate, getSelectedDay, leaveOldToday } from './selection';

test('a screen that opens after midnight shows the new day, unless somebody has chosen the old one', () => {
  vi.useFakeTimers({ now: new Date(2024, 2, 5, 20) });
  onTestFinished(() => void vi.useRealTimers());
  const { dispatch, getState } = createStore();
  const open = () => {
    dispatch(leaveOldToday(DateKeys.employee));
    return getSelectedDay(getState(), DateKeys.employee);
  };
  expect(open()).toBe('2024-03-05');
  vi.setSystemTime(new Date(2024, 2, 6, 7));
  expect(open()).toBe('2024-03-06');
  dispatch(changeDate(DateKeys.employee, '2024-03-05'));
  expect(open()).toBe('2024-03-05');

  dispatch(changeDate(DateKeys.employee, '2024-03-07'));
  for (const day of [7, 8]) {
    vi.setSystemTime(new Date(2024, 2, day, 7));
    expect(open()).toBe(`2024-03-0${day}`);
  }
});
