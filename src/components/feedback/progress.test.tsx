import { act, render, renderHook, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { createStore } from '@/store/createStore';
import { NetworkConnectedBarLoader } from './BarLoader';
import { sentPercent, useUploadProgress } from '../media/uploadProgress';

/** An upload whose progress the test reports. */
function fakeUpload() {
  const listeners = new Set<(snapshot: object) => unknown>();
  return {
    listeners,
    on(_event: 'state_changed', listener: (snapshot: object) => unknown) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
    send: (bytesTransferred: number, totalBytes: number) =>
      act(() => listeners.forEach((listener) => listener({ bytesTransferred, totalBytes }))),
  };
}

test('uploads count alike whatever their size; a new list begins at 0', () => {
  const [small, large, next] = [fakeUpload(), fakeUpload(), fakeUpload()];
  const { result, rerender, unmount } = renderHook(({ tasks }) => useUploadProgress(tasks), {
    initialProps: { tasks: [small, large] },
  });
  expect(result.current).toBe(0);
  small.send(10, 10);
  expect(result.current).toBe(50);
  large.send(500, 1000);
  expect(result.current).toBe(75);
  rerender({ tasks: [next] });
  expect([result.current, small.listeners.size]).toEqual([0, 0]);
  unmount();
  expect(next.listeners.size).toBe(0);
  expect([{}, { bytesTransferred: 0, totalBytes: 0 }, { totalBytes: 5 }].map(sentPercent)).toEqual([0, 0, 0]);
});

test('the bar runs only while the device is online', () => {
  const store = createStore();
  render(
    <Provider store={store}>
      <NetworkConnectedBarLoader loading />
    </Provider>,
  );
  const connect = (connected: boolean) => act(() => store.dispatch({ type: 'NETWORK_STATUS_CHANGE', connected }));
  const runs = () => screen.queryByRole('progressbar') !== null;
  expect(runs()).toBe(true);
  connect(false);
  expect(runs()).toBe(false);
  connect(true);
  expect(runs()).toBe(true);
});
