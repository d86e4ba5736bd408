import { act, renderHook } from '@testing-library/react';
import { vi } from 'vitest';
import { AlertContext } from '@/components/dialogs/alert';
import type { AlertButton } from '@/domain/platform/alerts';
import { useFormAfterUploads, useSaveAfterUploads } from './useSaveAfterUploads';

function startUpload() {
  let end = (_arrived: boolean) => {};
  const upload = new Promise<void>((resolve, reject) => (end = (arrived) => (arrived ? resolve() : reject())));
  return { upload, end: (arrived: boolean) => act(async () => end(arrived)) };
}

test.each([
  { outcome: 'arrives', arrived: true, isWanted: true, saves: 1 },
  { outcome: 'fails', arrived: false, isWanted: true, saves: 0 },
  { outcome: 'arrives after the edit was cancelled', arrived: true, isWanted: false, saves: 0 },
])('Save waits for an image that $outcome', async ({ arrived, isWanted, saves }) => {
  const save = vi.fn();
  const { result, rerender } = renderHook((wanted) => useSaveAfterUploads(save, wanted), { initialProps: true });
  const { upload, end } = startUpload();
  act(() => void result.current.onUpload(upload));
  act(() => result.current.requestSave());
  expect(save).not.toHaveBeenCalled();

  rerender(isWanted);
  await end(arrived);
  expect(save).toHaveBeenCalledTimes(saves);
  expect(result.current.waiting).toBe(false);
});

test.each([
  { answer: 'Yes', saves: 1, closes: 0 },
  { answer: 'No', saves: 0, closes: 1 },
])('a form that is left while its Save waits asks first: $answer', async ({ answer, saves, closes }) => {
  const [save, onRequestClose] = [vi.fn(), vi.fn()];
  let buttons: AlertButton[] = [];
  const alert = (_title: string, _message: string, asked: AlertButton[] = []) => void (buttons = asked);
  const { result } = renderHook(() => useFormAfterUploads(save, { onRequestClose }), {
    wrapper: ({ children }) => <AlertContext value={{ alert }}>{children}</AlertContext>,
  });
  const { upload, end } = startUpload();
  act(() => void result.current.onUpload(upload));
  expect(result.current.onLeave).toBeUndefined();
  act(() => result.current.requestSave());
  act(() => void result.current.onLeave?.());
  // The image arrives before the answer.
  await end(true);
  expect(save).not.toHaveBeenCalled();

  await act(async () => buttons.find(({ text }) => text === answer)?.onPress?.());
  expect([save.mock.calls.length, onRequestClose.mock.calls.length]).toEqual([saves, closes]);
});
