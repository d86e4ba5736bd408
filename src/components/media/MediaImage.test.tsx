import { act, render, screen, waitFor } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { getStorageUrl } from '@/services/files/fileStorage';
import { createStore } from '@/store/createStore';
import { ImageModalContext } from './ImageModalProvider';
import { MediaImage } from './MediaImage';

vi.mock('@/services/files/fileStorage', () => ({ getStorageUrl: vi.fn() }));

const unreachable = new Set(['https://host/old']);

/** The browser's loader. */
class Picture {
  onerror?: () => void;
  onload?: () => void;
  set src(address: string) {
    queueMicrotask(() => (unreachable.has(address) ? this.onerror : this.onload)?.());
  }
  decode = async () => {};
}
beforeEach(() => void vi.stubGlobal('Image', Picture));

test('a picture whose address has run out is fetched from a fresh one, which also opens', async () => {
  vi.mocked(getStorageUrl).mockResolvedValue('https://host/fresh');
  const setImage = vi.fn();
  const draw = (uri: string) => (
    <Provider store={createStore()}>
      <ImageModalContext value={{ setImage }}>
        <MediaImage media={{ uri, width: 400, height: 200 }} />
      </ImageModalContext>
    </Provider>
  );
  const { container, rerender } = render(draw('https://host/old'));
  const address = () => container.querySelector('img')?.src;
  await waitFor(() => expect(address()).toBe('https://host/fresh'));
  act(() => screen.getByRole('button', { name: 'View' }).click());
  expect(setImage).toHaveBeenCalledWith(expect.objectContaining({ url: 'https://host/fresh' }));
  rerender(draw('https://host/next'));
  expect(address()).toBe('https://host/next');
});

test.each([
  ['while its address is asked for', () => Promise.resolve('https://host/far'), false],
  ['later', () => Promise.reject(new Error('timeout')), true],
])('a picture that failed without a line shows when that is back %s', async (_case, ask, connected) => {
  unreachable.add('https://host/far');
  let reconnect = () => {};
  const line = new Promise<void>((resolve) => (reconnect = resolve));
  vi.mocked(getStorageUrl).mockImplementation(() => line.then(ask));
  const store = createStore();
  store.dispatch({ type: 'NETWORK_STATUS_CHANGE', connected: false });
  const { container } = render(
    <Provider store={store}>
      <MediaImage media={{ uri: 'https://host/far', width: 400, height: 200 }} />
    </Provider>,
  );
  const address = () => container.querySelector('img')?.src;
  await waitFor(() => expect(address()).toBeUndefined());

  unreachable.delete('https://host/far');
  await act(async () => reconnect());
  act(() => void store.dispatch({ type: 'NETWORK_STATUS_CHANGE', connected }));
  await waitFor(() => expect(address()).toBe('https://host/far'));
});
