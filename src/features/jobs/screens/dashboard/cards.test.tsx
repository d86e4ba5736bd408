import { act, fireEvent, screen } from '@testing-library/react';
import type { ReactElement } from 'react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import type { Job } from '@/domain/records/job';
import * as firestore from '@/services/listeners/firestoreListener';
import { createStore } from '@/store/createStore';
import { initial, seenBy } from '@/store/selectors/seenBy';
import { createNewJob } from '../../editor/jobForm';
import { updateJob } from '../../operations/updateJobs';
import { ClientInvoices } from '../clients/ClientInvoices';
import { FilesCard } from './FilesCard';
import { InstructionsCard } from './InstructionsCard';
import { NotesCard } from './NotesCard';
import { AssignedCard } from './pickerCards';

vi.mock('@/services/listeners/firestoreListener');
vi.mock('@/services/navigation/useAppNavigation');
vi.mock('../../operations/updateJobs');
beforeEach(() => void vi.clearAllMocks());

const job: Job = { ...createNewJob(), id: 'roof', name: 'Roof' };

function show(card: ReactElement) {
  const store = createStore(seenBy('ann', {}, { jobs: { ...initial.jobs, data: { roof: job } } }));
  renderInScreen(<Provider store={store}>{card}</Provider>);
  return store;
}
const press = (name: string) => act(async () => screen.getByRole('button', { name }).click());
const type = (text: string) => fireEvent.change(screen.getByRole('textbox'), { target: { value: text } });

test.each([
  ['notes', 'Add Notes', <NotesCard key="notes" job={job} />],
  ['instructions', 'Add instructions', <InstructionsCard key="instructions" job={job} />],
])('a save of %s whose edit was left does not end the next one', async (_, add, card) => {
  let answer = () => {};
  vi.mocked(updateJob).mockReturnValue(() => new Promise((resolve) => (answer = resolve)));
  show(card);
  await press(add);
  type('First');
  await press('Save');
  await press('Cancel');
  await press(add);
  type('Second');
  await act(async () => answer());
  expect(screen.getByDisplayValue('Second')).toBeTruthy();
  await press('Save');
  await act(async () => answer());
  expect(screen.queryByRole('textbox')).toBeNull();
});

test.each([
  ['notes', 'Add Notes', <NotesCard key="notes" job={job} />],
  ['instructions', 'Add instructions', <InstructionsCard key="instructions" job={job} />],
])('what is typed while %s are saved is compared with what went out', async (_, add, card) => {
  let answer = () => {};
  vi.mocked(updateJob).mockReturnValue(() => new Promise((resolve) => (answer = resolve)));
  show(card);
  await press(add);
  type('Ring');
  await press('Save');
  type('Ring twice');
  await act(async () => answer());
  await press('Save');
  const [first, second] = vi.mocked(updateJob).mock.calls;
  expect(second?.[2]).toEqual(first?.[1]);
});

test('notes that are typed back after a lost answer are saved again', async () => {
  show(<NotesCard job={{ ...job, details: 'Ring' }} />);
  await press('Add Notes');
  type('Knock');
  vi.mocked(updateJob).mockReturnValue(() => Promise.reject(new Error('timeout')));
  await press('Save');
  type('Ring');
  await press('Save');
  expect(vi.mocked(updateJob).mock.calls.map(([, update]) => update)).toEqual([
    { details: 'Knock' },
    { details: 'Ring' },
  ]);
});

test('each pick of people is saved, those made meanwhile together; what was not saved is taken back', async () => {
  const answers: { resolve: () => void; reject: (error: Error) => void }[] = [];
  vi.mocked(updateJob).mockReturnValue(() => new Promise((resolve, reject) => answers.push({ resolve, reject })));
  show(<AssignedCard job={job} editable />);
  await press('Assign employees');
  const [ann, zoe] = ['Ann', 'Zoe'].map((name) => screen.getByRole('checkbox', { name }));
  for (const row of [zoe, ann, zoe]) await act(async () => row?.click());
  expect(answers).toHaveLength(1);
  await act(async () => answers[0]?.resolve());
  expect(vi.mocked(updateJob).mock.calls).toEqual([
    ['roof', { accessList: ['zoe'] }, { accessList: [] }],
    ['roof', { accessList: ['ann'] }, { accessList: ['zoe'] }],
  ]);
  expect(screen.getAllByRole('checkbox', { checked: true })).toEqual([ann]);
  await act(async () => answers[1]?.reject(new Error('offline')));
  expect(screen.queryAllByRole('checkbox', { checked: true })).toEqual([]);
  await act(async () => zoe?.click());
  expect(answers).toHaveLength(3);
});

test.each([
  ['No files uploaded', <FilesCard key="files" jobId="roof" viewFiles={() => {}} />],
  ['No invoices', <ClientInvoices key="invoices" clientId="kim" />],
])('"%s" is said only with a connection: without one nobody knows', (text, card) => {
  const stop = () => {};
  vi.mocked(firestore.addFirestoreListener).mockImplementation((_, __, onNext) => {
    onNext({ docs: [] } as never);
    return stop;
  });
  vi.mocked(firestore.addGuardedDocumentListener).mockImplementation((_, __, onNext) => {
    onNext({ data: () => undefined } as never);
    return stop;
  });
  const { dispatch } = show(card);
  expect(screen.getByText(text)).toBeTruthy();
  act(() => void dispatch({ type: 'NETWORK_STATUS_CHANGE', connected: false }));
  expect(screen.queryByText(text)).toBeNull();
  expect(screen.getByText('No Internet Connection')).toBeTruthy();
});
