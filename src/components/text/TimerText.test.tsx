import { act, render } from '@testing-library/react';
import { afterEach, beforeEach, vi } from 'vitest';
import { HOUR_MS, MINUTE_MS } from '@/domain/dates/dates';
import { TimerText } from './TimerText';

const start = '2024-03-05T09:00:00Z';
const wait = (time: number) => act(() => void vi.advanceTimersByTime(time));

beforeEach(() => void vi.useFakeTimers({ now: Date.parse('2024-03-05T09:10:20Z') }));
afterEach(() => void vi.useRealTimers());

test.each([
  [{}, '0m'],
  [{ duration: 7 * HOUR_MS }, '7h 0m'],
  [{ duration: HOUR_MS, timerBreakMs: 5 * MINUTE_MS }, '1h 0m'],
  [{ timerStartDate: start, timerBreakMs: 4 * MINUTE_MS }, '6m'],
  [{ timerStartDate: start, timerBreakMs: HOUR_MS }, '0m'],
])('%o reads %s', (props, text) => {
  expect(render(<TimerText {...props} />).container.textContent).toBe(text);
});

test('a running time turns on its whole minutes and catches up after the background', () => {
  const { container, unmount } = render(<TimerText duration={2.5 * HOUR_MS} timerStartDate={start} />);
  wait(39_999);
  expect(container.textContent).toBe('2h 40m');
  wait(1);
  expect(container.textContent).toBe('2h 41m');

  vi.setSystemTime(Date.now() + HOUR_MS);
  act(() => void document.dispatchEvent(new Event('visibilitychange')));
  expect(container.textContent).toBe('3h 41m');

  unmount();
  expect(vi.getTimerCount()).toBe(0);
});
