import { act, renderHook } from '@testing-library/react';
import { vi } from 'vitest';
import { useThunkRequest } from './useThunkRequest';

test('a failed request can be sent again at once, with its arguments', async () => {
  const send = vi.fn<(action: string) => Promise<void>>();
  const [succeeded, failed] = [vi.fn(), vi.fn()];
  const { result } = renderHook(() => useThunkRequest(send, (id: number) => `save ${id}`, succeeded, failed));
  const { request } = result.current;
  const offline = new Error('offline');
  send.mockRejectedValueOnce(offline);
  failed.mockImplementationOnce(() => request(8));

  await act(() => request(7));
  expect(send.mock.calls).toEqual([['save 7'], ['save 8']]);
  expect(failed.mock.calls).toEqual([[offline]]);
  expect(succeeded).toHaveBeenCalledTimes(1);
  expect(result.current.loading).toBe(false);
});
