import { act, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import { createStore } from '@/store/createStore';
import { ConnectionNotice } from './ConnectionNotice';

afterEach(() => void vi.useRealTimers());

test('tells for four seconds that the connection is gone, not longer than that is true', () => {
  vi.useFakeTimers();
  const store = createStore();
  renderInScreen(
    <Provider store={store}>
      <ConnectionNotice />
    </Provider>,
  );
  const isShown = () => screen.queryByText('Ovanto offline') !== null;
  const setConnected = (connected: boolean) =>
    act(() => void store.dispatch({ type: 'NETWORK_STATUS_CHANGE', connected }));
  const wait = (time: number) => act(() => void vi.advanceTimersByTime(time));

  expect(isShown()).toBe(false);
  setConnected(false);
  wait(3000);
  expect(isShown()).toBe(true);
  setConnected(true);
  expect(isShown()).toBe(false);
  setConnected(false);
  wait(3999);
  expect(isShown()).toBe(true);
  wait(1);
  expect(isShown()).toBe(false);
});
