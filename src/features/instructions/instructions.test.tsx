import { act, fireEvent, screen } from '@testing-library/react';
import { type ReactElement, useState } from 'react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertContext, type ShowAlert } from '@/components/dialogs/alert';
import { ToastProvider } from '@/components/feedback/toast';
import { renderInScreen } from '@/components/renderInScreen';
import type { Instruction, InstructionMedia } from '@/domain/records/instruction';
import { uploadFile } from '@/services/files/fileStorage';
import { rootNavigation } from '@/services/navigation/navigationRef';
import { createStore } from '@/store/createStore';
import { initial, seenBy } from '@/store/selectors/seenBy';
import { InstructionsManager } from './editor/InstructionsManager';
import { addInstructionMedia, deleteInstructionMedia } from './instruction';
import { JobInstructionList } from './list/JobInstructionList';

vi.mock('@/services/files/fileStorage');
vi.mock('@/features/jobs', () => ({ completeJobNote: () => () => Promise.reject(new Error('offline')) }));
vi.mock('@/services/files/mediaPicker', () => ({
  openLibrary: async () => ['one', 'two'].map((uri) => ({ uri, width: 4, height: 3, type: 'image' })),
}));

const image = (id: string): InstructionMedia => ({ id, uri: id, width: 4, height: 3, type: 'image' });
const [a, b, c] = [image('a'), image('b'), image('c')];

const notes: Instruction[] = [
  { id: 'sweep', text: 'Sweep', replies: 12 },
  { id: 'lock', text: 'Lock up', replies: 1, isMarked: true },
];
const job = { id: 'roof', name: 'Roof', client: '', address: '', description: '', archived: false, createdAt: 1 };
const data = { roof: { ...job, notes, accessList: ['zoe'] } };
const store = createStore(seenBy('ann', {}, { jobs: { ...initial.jobs, data } }));
const alert = vi.fn<ShowAlert>();
const alerts = { alert };
const changed = vi.fn();
beforeEach(() => void vi.clearAllMocks());

const show = (view: ReactElement) =>
  renderInScreen(
    <Provider store={store}>
      <AlertContext value={alerts}>
        <ToastProvider>{view}</ToastProvider>
      </AlertContext>
    </Provider>,
  );
const press = (name: string, index = 0) => act(async () => screen.getAllByRole('button', { name })[index]?.click());

function Owner({ start, autoAdd }: { start: Instruction[]; autoAdd?: boolean }) {
  const [list, setList] = useState(start);
  const take = (next: Instruction[], mayWait: boolean) => {
    setList(next);
    changed(next, mayWait);
  };
  return <InstructionsManager instructions={list} autoAdd={autoAdd} onInstructionsChange={take} />;
}

test.each([
  [addInstructionMedia, c, [a, b], [a, b, c]],
  [addInstructionMedia, [a, b], [b, c], [b, c, a]],
  [addInstructionMedia, null, [a], [a]],
  [deleteInstructionMedia, c, [a], [c]],
  [deleteInstructionMedia, c, [c], []],
])('images are changed in both stored forms: %#', (change, media, given, expected) => {
  expect(change({ id: 'x', text: '', media }, given).media).toEqual(expected);
});

test('an upload finds its instruction after the one above it was deleted, and keeps what was typed meanwhile', async () => {
  let arrive: () => void;
  const arrival = new Promise<void>((resolve) => (arrive = resolve));
  vi.mocked(uploadFile).mockImplementation((path) => arrival.then(() => ({ uri: `/${path}`, storagePath: '' })));
  show(<Owner start={[{ id: 'blank', text: ' ' }, ...notes]} />);
  await press('Attach', 1);
  await vi.waitFor(() => expect(uploadFile).toHaveBeenCalledTimes(2));
  await press('Delete');
  fireEvent.change(screen.getByDisplayValue('Sweep'), { target: { value: 'Sweep well' } });
  expect(changed.mock.calls.map(([, mayWait]) => mayWait)).toEqual([false, true]);

  await act(async () => arrive());
  expect(changed.mock.lastCall).toMatchObject([
    [{ text: 'Sweep well', replies: 12, media: [{ uri: '/one' }, { uri: '/two' }] }, notes[1]],
    false,
  ]);
  expect(alert).not.toHaveBeenCalled();
});

test('a pick of which one upload fails adds no image and says so', async () => {
  vi.mocked(uploadFile).mockResolvedValueOnce({ uri: '/one', storagePath: '' }).mockRejectedValueOnce(new Error('no'));
  show(<Owner start={[{ id: 'x', text: '', media: c }]} />);
  await press('Attach');
  await vi.waitFor(() => expect(alert.mock.lastCall?.[0]).toBe('Image Upload Failed'));
  await vi.waitFor(() => expect(screen.getAllByRole('button', { name: 'View' })).toHaveLength(1));
  expect(changed).not.toHaveBeenCalled();
});

test('an automatic entry takes the cursor; one with content is deleted only after a question', async () => {
  show(<Owner start={notes} autoAdd />);
  await vi.waitFor(() => expect(document.activeElement).toBe(screen.getAllByRole('textbox')[2]));
  await press('Delete');
  expect(changed).toHaveBeenCalledTimes(1);
  await act(async () => alert.mock.lastCall?.[2]?.[1]?.onPress?.());
  expect(changed.mock.lastCall?.[0]).toMatchObject([notes[1], { text: '', media: null }]);
});

test("a job's list opens the chat of a note and tells of a mark that was not saved", async () => {
  const navigate = vi.spyOn(rootNavigation, 'navigate');
  show(<JobInstructionList jobId="roof" showCompletion />);
  expect(screen.getByRole('checkbox', { checked: true }).getAttribute('aria-label')).toBe('Lock up');
  expect(screen.getAllByRole('link').map((link) => link.textContent)).toEqual(['12 Replies', '1 Reply']);
  fireEvent.click(screen.getByText('12 Replies'));
  expect(navigate).toHaveBeenCalledWith('task-chat', {
    chatId: 'sweep',
    instructionId: 'sweep',
    instructionType: 'job',
    jobId: 'roof',
    scheduleId: null,
    users: ['zoe'],
  });
  await act(async () => screen.getByRole('checkbox', { checked: false }).click());
  // A short message would go with the sheet around the list.
  expect(alert).toHaveBeenCalledTimes(1);
});
