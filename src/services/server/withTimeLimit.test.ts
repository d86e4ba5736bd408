import { vi } from 'vitest';
import { noteArrival, TIME_LIMIT, withTimeLimit } from './withTimeLimit';

test('an answer in time counts, a late failure disturbs nobody', async () => {
  expect(await withTimeLimit(Promise.resolve('saved'))).toBe('saved');
  await expect(withTimeLimit(Promise.reject(new Error('refused')))).rejects.toThrow('refused');
  const late = new Promise((_, reject) => setTimeout(reject, 20, new Error('late')));
  await expect(withTimeLimit(late, 5)).rejects.toThrow(/^timeout$/);
  // An unhandled rejection would fail the run.
  await new Promise((resolve) => setTimeout(resolve, 30));
});

test('an answer on a line that moves may take longer', async () => {
  vi.useFakeTimers();
  const fail = vi.fn();
  withTimeLimit(new Promise(() => {})).catch(fail);
  for (const wait of [0.9, 0.9, 0.9]) {
    await vi.advanceTimersByTimeAsync(wait * TIME_LIMIT);
    noteArrival();
  }
  expect(fail).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1.1 * TIME_LIMIT);
  expect(fail).toHaveBeenCalledTimes(1);
  vi.useRealTimers();
});
