import { vi } from 'vitest';
import { retryRequest } from './retry';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('a request is tried again every two seconds until it succeeds', async () => {
  const request = vi.fn(async () => 'token').mockRejectedValueOnce(new Error('offline'));
  const result = retryRequest(request, 3);
  await vi.advanceTimersByTimeAsync(1999);
  expect(request).toHaveBeenCalledTimes(1);
  await vi.advanceTimersByTimeAsync(1);
  expect(await result).toBe('token');
  expect(request).toHaveBeenCalledTimes(2);
});

test('the last failure is the one that is seen', async () => {
  let tries = 0;
  const result = retryRequest(() => Promise.reject(new Error(`try ${++tries}`)), 3);
  await Promise.all([expect(result).rejects.toThrow('try 3'), vi.advanceTimersByTimeAsync(10_000)]);
  expect(tries).toBe(3);
});
