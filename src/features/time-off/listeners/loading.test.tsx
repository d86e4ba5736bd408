import { act, render, renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { createStore } from '@/store/createStore';
import { listenToTimeOffRequests, listenToTimeOffRequestsDateRange } from './requests';
import { TimeOffRequestDateRangeLoader } from './TimeOffRequestDateRangeLoader';
import { useTimeOffRequestLoading } from './useTimeOffRequestLoading';

vi.mock('./requests', () => ({ listenToTimeOffRequests: vi.fn(), listenToTimeOffRequestsDateRange: vi.fn() }));

const store = createStore();
const wrapper = ({ children }: { children: ReactNode }) => <Provider store={store}>{children}</Provider>;
const stop = vi.fn();

afterEach(() => void vi.clearAllMocks());

test('the list grows page by page until it has everything', () => {
  const listen = vi.mocked(listenToTimeOffRequests).mockReturnValue(() => stop);
  const deliver = (count: number) => {
    const requestIds = Array.from({ length: count }, (_, index) => `${index}`);
    act(() => listen.mock.lastCall?.[1]({ requestIds, requestCache: [] }));
  };
  const { result, unmount } = renderHook(useTimeOffRequestLoading, { wrapper });
  for (const count of [15, 30, 31, 31]) {
    deliver(count);
    result.current.loadTimeOffRequests();
  }
  expect(listen.mock.calls.map(([limit]) => limit)).toEqual([15, 30, 45]);
  expect(store.getState().timeOff.requestList).toHaveLength(31);
  // Others have filed more meanwhile.
  deliver(45);
  result.current.loadTimeOffRequests();
  expect(listen).toHaveBeenLastCalledWith(60, expect.anything());
  unmount();
  expect(stop).toHaveBeenCalledTimes(4);
});

test('another range replaces the one before', () => {
  const listen = vi.mocked(listenToTimeOffRequestsDateRange).mockReturnValue(() => stop);
  const loader = (end: string) => <TimeOffRequestDateRangeLoader start="2024-03-01" end={end} userId="eve" />;
  const { rerender, unmount } = render(loader('2024-03-15'), { wrapper });
  rerender(loader('2024-03-15'));
  expect(stop).not.toHaveBeenCalled();
  rerender(loader('2024-03-31'));
  expect(listen.mock.calls).toEqual(['2024-03-15', '2024-03-31'].map((end) => [{ start: '2024-03-01', end }, 'eve']));
  expect(stop).toHaveBeenCalledTimes(1);
  unmount();
  expect(stop).toHaveBeenCalledTimes(2);
});
