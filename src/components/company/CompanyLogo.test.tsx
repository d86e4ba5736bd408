import { act, render, waitFor } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { createStore } from '@/store/createStore';
import { CompanyLogo } from './CompanyLogo';

test('a logo that failed without a line shows when that is back', async () => {
  let connected = false;
  /** The browser's loader. */
  class Picture {
    onerror?: () => void;
    onload?: () => void;
    set src(_address: string) {
      queueMicrotask(() => (connected ? this.onload : this.onerror)?.());
    }
    decode = async () => {};
  }
  vi.stubGlobal('Image', Picture);
  const store = createStore();
  store.dispatch({ type: 'NETWORK_STATUS_CHANGE', connected });
  const { container } = render(
    <Provider store={store}>
      <CompanyLogo companyLogo="https://host/logo" />
    </Provider>,
  );
  await waitFor(() => expect(container.querySelector('img')).toBeNull());
  connected = true;
  act(() => void store.dispatch({ type: 'NETWORK_STATUS_CHANGE', connected }));
  await waitFor(() => expect(container.querySelector('img')?.src).toBe('https://host/logo'));
});
