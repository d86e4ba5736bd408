/*
 * Renders the file list with its toolbar, and the upload overlay, and drives them by pressing
 * labels as a user would. `show` mounts the list with one pending and one stored file and hands
 * back a function that delivers a later list, which plays the part of a change on the server. The
 * actions and the alert are mocks shared by the tests, so results are read from their calls or
 * from what is left on the screen. The last two tests give the overlay hand-made upload tasks.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import type { UploadTask } from 'firebase/storage';
import { useEffect } from 'react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertContext, type ShowAlert } from '@/components/dialogs/alert';
import { useWrite } from '@/components/dialogs/useWrite';
import { renderInScreen } from '@/components/renderInScreen';
import type { FileRecord } from '@/domain/records/file';
import { downloadFile } from '@/services/files/files';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { LocalFileManagement } from './LocalFileManagement';
import { UploadTaskOverlay } from './UploadTaskOverlay';

vi.mock('@/services/files/files');

const pending: FileRecord = { id: 'p', name: 'offer', ext: 'txt', url: '' };
/**
 * Only this file has a `created` time, and only for this one do the tests expect a Download
 * button.
 */
const stored: FileRecord = { id: 's', name: 'report', ext: 'pdf', url: '', created: '2024-03-05T10:00:00Z' };
const alert = vi.fn<ShowAlert>();
const alerts = { alert };
const actions = { addFiles: vi.fn(), deleteFiles: vi.fn(), renamePendingFile: vi.fn(), onChangePrivacy: vi.fn() };
// The mocks live as long as the module, so calls from one test would otherwise count in the next.
beforeEach(() => void vi.clearAllMocks());

function show(user = 'zoe') {
  const store = createStore(seenBy(user));
  const view = (files: FileRecord[]) => (
    <Provider store={store}>
      <AlertContext value={alerts}>
        <LocalFileManagement {...actions} files={files} privacy="public" />
      </AlertContext>
    </Provider>
  );
  const { rerender } = renderInScreen(view([pending, stored]));
  // Rendering into the same tree with the same store keeps component state, so a selection made
  // before is still there when the new list comes.
  return (files: FileRecord[]) => rerender(view(files));
}

async function press(...names: string[]) {
  // Each press gets its own `act`, because the next name may only appear once the previous press
  // has been rendered.
  for (const name of names) await act(async () => (screen.queryByLabelText(name) ?? screen.getByText(name)).click());
}
/**
 * Buttons that contain an element with the role `img` are left out, so the expected lists name no
 * files.
 */
const toolbar = () =>
  screen
    .getAllByRole('button')
    .filter((button) => !button.querySelector('[role="img"]'))
    .map((button) => button.getAttribute('aria-label') ?? button.textContent);

test.each([
  [[], ['Add Files', 'Select']],
  [['Select'], ['0 Selected']],
  [['offer'], ['1 Selected', 'Edit', 'Delete']],
  [
    ['Select', 'report'],
    ['1 Selected', 'Download', 'Edit', 'Delete'],
  ],
  [
    ['offer', 'report'],
    ['2 Selected', 'Delete'],
  ],
  [
    ['Select', 'report', 'report'],
    ['Add Files', 'Select'],
  ],
])("after pressing %j an employee's toolbar holds %j", async (presses, expected) => {
  show();
  await press(...presses);
  expect(toolbar()).toEqual(expected);
});

test('a file that somebody else deletes leaves the selection', async () => {
  // Ann, unlike the default user, gets the privacy button, hence the extra entry at the end of the
  // toolbar.
  const deliver = show('ann');
  await press('offer', 'report');
  // Both `p` and `s` were selected. With `s` gone from the list, Delete may pass on `p` alone.
  deliver([pending]);
  await press('Delete');
  expect(actions.deleteFiles).toHaveBeenCalledWith(['p']);
  expect(toolbar()).toEqual(['Add Files', 'Select', expect.stringContaining('All Employees')]);
});

test('the details tell of a failed download and close when their file is gone', async () => {
  vi.mocked(downloadFile).mockRejectedValue(new Error('404'));
  const deliver = show();
  await press('report', 'Download');
  expect(alert.mock.lastCall?.[0]).toBe('File not downloaded');
  deliver([pending]);
  // The details may close some time after the list has changed, so their absence is polled for.
  await vi.waitFor(() => expect(screen.queryByText('Download')).toBeNull(), { timeout: 10_000 });
});

test.each([
  ['', 'Enter a name for your file.', []],
  ['my.file', 'Please choose a name that does not contain symbols.', []],
  ['Final offer', undefined, [['p', 'Final offer']]],
])('renaming a file that is not uploaded yet to "%s"', async (value, refusal, renamed) => {
  show();
  await press('offer', 'Edit');
  fireEvent.change(screen.getByDisplayValue('offer'), { target: { value } });
  await press('Confirm');
  // The message is the second argument of `alert`. For the accepted name no alert was called, so
  // `lastCall` itself is undefined.
  expect(alert.mock.lastCall?.[1]).toBe(refusal);
  expect(actions.renamePendingFile.mock.calls).toEqual(renamed);
});

test('an upload can be cancelled until the server has the file, also at 100 %', async () => {
  const observers: { next?: (sent: object) => void; complete?: () => void }[] = [];
  const on: UploadTask['on'] = (_event, next, _error, complete) => {
    observers.push({ next: next as () => void, complete: complete ?? undefined });
    return () => {};
  };
  const tasks = [{ on } as UploadTask];
  renderInScreen(<UploadTaskOverlay uploadTasks={tasks} />);
  // All 9 of 9 bytes are sent, but `complete` has not been called, so Cancel has to stay.
  act(() => observers.forEach(({ next }) => next?.({ bytesTransferred: 9, totalBytes: 9 })));
  expect(screen.getByText('Cancel')).toBeTruthy();
  act(() => observers.forEach(({ complete }) => complete?.()));
  expect(screen.queryByText('Cancel')).toBeNull();
});

test('whoever cancels an upload is told of no failure', async () => {
  let stop = (_reason: unknown) => {};
  // The executor runs at once, so `stop` is already the real `reject` when the task can be
  // cancelled.
  const upload = new Promise<void>((_, reject) => (stop = reject));
  const task = { on: () => () => {}, cancel: () => stop({ code: 'storage/canceled' }) } as unknown as UploadTask;
  function Uploading() {
    const { busy, write } = useWrite();
    // oxlint-disable-next-line react-hooks/exhaustive-deps
    useEffect(() => void write(() => upload), []);
    // The overlay has its task just as long as the write is busy: the rejection ends the write,
    // and that takes Cancel away.
    return <UploadTaskOverlay uploadTasks={busy ? [task] : []} />;
  }
  renderInScreen(
    <AlertContext value={alerts}>
      <Uploading />
    </AlertContext>,
  );
  await press('Cancel');
  expect(screen.queryByText('Cancel')).toBeNull();
  expect(alert).not.toHaveBeenCalled();
});
