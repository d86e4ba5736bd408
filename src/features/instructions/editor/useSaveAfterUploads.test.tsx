import { act, renderHook } from '@testing-library/react';
import { vi } from 'vitest';
import { useSaveAfterUploads } from './useSaveAfterUploads';

test.each([
  { outcome: 'arrives', arrived: true, staysOpen: true, saves: 1 },
  { outcome: 'fails', arrived: false, staysOpen: true, saves: 0 },
  { outcome: 'arrives after the form was closed', arrived: true, staysOpen: false, saves: 0 },
])('Save waits for an image that $outcome', async ({ arrived, staysOpen, saves }) => {
  const save = vi.fn();
  const { result, rerender } = renderHook((isOpen) => useSaveAfterUploads(save, isOpen), { initialProps: true });
  let end = () => {};
  const upload = new Promise<void>((resolve, reject) => (end = () => (arrived ? resolve() : reject())));
  act(() => void result.current.onUpload(upload));
  act(() => result.current.requestSave());
  expect(save).not.toHaveBeenCalled();

  rerender(staysOpen);
  await act(async () => end());
  expect(save).toHaveBeenCalledTimes(saves);
  expect(result.current.waiting).toBe(false);
});
