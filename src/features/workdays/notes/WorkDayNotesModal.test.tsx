import { act, fireEvent, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import { uploadFile } from '@/services/files/fileStorage';
import { createStore } from '@/store/createStore';
import { WorkDayNotesModal } from './WorkDayNotesModal';

vi.mock('@/services/files/fileStorage');
vi.mock('@/services/files/mediaPicker', () => ({
  openLibrary: async () => [{ uri: 'ladder', width: 4, height: 3, type: 'image' }],
}));

test.each([
  ['untouched', undefined, []],
  ['rewritten', 'New', [[[expect.objectContaining({ text: 'New' })]]]],
])('a note stored as plain text, closed %s, is reported only if it changed', async (_, value, calls) => {
  const onNotesChange = vi.fn();
  const { unmount } = renderInScreen(
    <Provider store={createStore()}>
      <WorkDayNotesModal visible notes="Old" onRequestClose={() => {}} onNotesChange={onNotesChange} />
    </Provider>,
  );
  const field = await screen.findByDisplayValue('Old');
  if (value) fireEvent.change(field, { target: { value } });
  unmount();
  expect(onNotesChange.mock.calls).toEqual(calls);
});

test.each([
  ['Close', () => fireEvent.click(screen.getByRole('button', { name: 'Close' }))],
  ['Escape', () => fireEvent.keyDown(document, { key: 'Escape' })],
])('%s waits for a picture, which a work day that is saved right after would lack', async (_, leave) => {
  vi.mocked(uploadFile).mockClear();
  let arrive = () => {};
  vi.mocked(uploadFile).mockReturnValue(new Promise((end) => (arrive = () => end({ uri: '/up', storagePath: '' }))));
  const calls: unknown[] = [];
  renderInScreen(
    <Provider store={createStore()}>
      <WorkDayNotesModal
        visible
        onRequestClose={() => calls.push('close')}
        onNotesChange={(notes) => calls.push(notes)}
      />
    </Provider>,
  );
  fireEvent.click(await screen.findByRole('button', { name: 'Attach' }));
  await act(() => vi.waitUntil(() => vi.mocked(uploadFile).mock.lastCall, 20_000));
  leave();
  await act(async () => arrive());
  expect(calls).toMatchObject([[{ media: expect.anything() }], 'close']);
});
