import { act, render, screen, waitFor } from '@testing-library/react';
import { vi } from 'vitest';
import { getStorageUrl } from '@/services/files/fileStorage';
import { ImageModalContext } from './ImageModalProvider';
import { MediaImage } from './MediaImage';

vi.mock('@/services/files/fileStorage', () => ({ getStorageUrl: vi.fn() }));

/** The browser's loader, for which only one address has run out. */
class Picture {
  onerror?: () => void;
  onload?: () => void;
  set src(address: string) {
    queueMicrotask(() => (address === 'https://host/old' ? this.onerror : this.onload)?.());
  }
  decode = async () => {};
}

test('a picture whose address has run out is fetched from a fresh one, which also opens', async () => {
  vi.stubGlobal('Image', Picture);
  vi.mocked(getStorageUrl).mockResolvedValue('https://host/fresh');
  const setImage = vi.fn();
  const draw = (uri: string) => (
    <ImageModalContext value={{ setImage }}>
      <MediaImage media={{ uri, width: 400, height: 200 }} />
    </ImageModalContext>
  );
  const { container, rerender } = render(draw('https://host/old'));
  const address = () => container.querySelector('img')?.src;
  await waitFor(() => expect(address()).toBe('https://host/fresh'));
  act(() => screen.getByRole('button', { name: 'View' }).click());
  expect(setImage).toHaveBeenCalledWith(expect.objectContaining({ url: 'https://host/fresh' }));
  rerender(draw('https://host/next'));
  expect(address()).toBe('https://host/next');
});
