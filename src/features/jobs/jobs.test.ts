/*
 * Runs the operations and listeners of the jobs feature against a test server and checks both what
 * the app holds and what the server has. Ann acts through the one store, while Bob has a
 * connection of his own and reads or changes the database directly. Server, store and company are
 * shared by all tests, so the job tests use ids of their own, the file tests build on the `plans`
 * folder that the first of them saves, and the last test moves Ann into Bob's company. The order
 * of the tests therefore matters.
 */
import { get, ref, update } from 'firebase/database';
import { FirebaseError } from 'firebase/app';
import { setDoc } from 'firebase/firestore';
import type { UploadTask } from 'firebase/storage';
import { onTestFinished, vi } from 'vitest';
import { PrivacyLevels } from '@/domain/constants';
import type { Company } from '@/domain/records/company';
import type { FileRecord } from '@/domain/records/file';
import type { Job } from '@/domain/records/job';
import { isStopped } from '@/domain/utils/errors';
import { enterOwnCompany, joinCompanyOf, soon } from '@/features/testCompany';
import { getStorageUrl } from '@/services/files/fileStorage';
import { setServer } from '@/services/server/serverUrl';
import { transact } from '@/services/server/transact';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import { createNewClient } from './clients/clientForm';
import { fetchClientJobs } from './listeners/clientJobs';
import { listenClients } from './listeners/clients';
import { listenToFileFolders, listenToFiles, listenToFolder } from './listeners/files';
import { listenJobDetails, listenJobs } from './listeners/jobs';
import { listenToStorageUsed } from './listeners/storageUsed';
import { addJob } from './operations/addJob';
import { addClient, deleteClient } from './operations/clients';
import { deleteFiles, deleteFilesThunk, renameFile, storeFiles, storeFilesThunk } from './operations/files';
import { saveFolder, updateFolder } from './operations/folders';
import { loadJob } from './operations/readJobs';
import { uploadFiles } from './operations/transfer';
import { completeJobNote } from './operations/completeJobNote';
import { archiveJob, deleteJob, updateJob } from './operations/updateJobs';
import { storageUsedOf } from './references';

// With `spy` the real function keeps running, and a single call can still be replaced in one test.
vi.mock('@/services/server/transact', { spy: true });

// Ann uses the app: as the owner of one company and as an employee of Bob's.
const server = await startTestServer();
afterAll(server.stop);
setServer(server);

const store = createStore();
const { dispatch } = store;
const state = () => store.getState();
/**
 * Reads the store at each call, so it gives the job as the app holds it at that moment.
 */
const held = (id: string) => state().jobs.data[id];

const bob = await server.connect();
const readAsBob = async (path: string) => (await get(ref(bob.database, path))).val();
const changeAsBob = (changes: object) => update(ref(bob.database), changes);
let ann: string;

const createJob = (id: string): Job => ({
  id,
  name: 'Roof',
  client: '',
  description: '',
  address: '',
  archived: false,
  createdAt: 0,
  notes: [{ id: 'a', text: 'Clean' }],
  details: 'Key under the mat',
});

/** As the editor does it. */
async function addNewJob(id: string): Promise<Job> {
  const job = createJob(id);
  // The second argument is the job as it was when the editor opened it; null stands for a new job.
  await dispatch(addJob({ ...job, createdAt: 5 }, null));
  expect(state().jobs).toMatchObject({ addError: null, data: { [id]: { ...job, createdAt: 5 } } });
  // The held record is what later serves as the opened state, as it would on a screen.
  return held(id) ?? job;
}

function enter(company: Company) {
  // The listeners are given no company, so the new one has to be in the store before they start.
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
  dispatch(listenJobs());
  dispatch(listenToStorageUsed());
}

beforeAll(async () => {
  const own = await enterOwnCompany(store);
  ann = own.owner;
  const admin = await import('../../../backend/functions/shared/firebase');
  // Bob's membership is written with the backend's own access, not through either user's
  // connection.
  await admin.database.ref(`CompaniesUsers/${ann}/${bob.uid}`).set({ id: bob.uid, name: 'Bob', isAdmin: true });
  enter({ ...own, adminIds: [bob.uid] });
  dispatch(listenJobDetails());
});

test('a job that two people edit keeps the work of both', async () => {
  const opened = await addNewJob('both');
  // Bob changes the address and marks the first note while Ann still has the job open as it was.
  await changeAsBob({ [`Jobs/${ann}/both/address`]: 'Road 1', [`Jobs/${ann}/both/notes/0/isMarked`]: true });
  const notes = [
    { id: 'a', text: 'Clean all' },
    { id: 'b', text: 'Paint' },
  ];
  // Compared with `opened`, Ann has changed only the name and the notes. Her empty address is no
  // change of hers and must not overwrite Road 1.
  await dispatch(addJob({ ...opened, name: 'New roof', notes }, opened));
  // The merge goes down into a single note: `a` keeps her text together with his mark, and her new
  // note `b` follows.
  const merged = { name: 'New roof', address: 'Road 1', notes: [{ ...notes[0], isMarked: true }, notes[1]] };
  expect(await readAsBob(`Jobs/${ann}/both`)).toMatchObject(merged);
  expect(held('both')).toMatchObject(merged);
  // The answer to a first save was lost.
  await dispatch(addJob({ ...createJob('both'), createdAt: 5, name: 'Roof 2' }, null));
  // A first save that finds its own job already there succeeds and takes the new name, instead of
  // failing on a job that exists.
  expect(held('both')).toMatchObject({ name: 'Roof 2' });
});

test.each(['accessList', 'tasks'] as const)('two people who change %s keep the choices of both', async (field) => {
  // The field name serves as the job id too, so the two cases do not touch the same job.
  const opened = { ...(await addNewJob(field)), [field]: ['kept', 'mine out', 'his out'] };
  await changeAsBob({ [`Jobs/${ann}/${field}/${field}`]: ['kept', 'mine out', 'his in'] });
  // Ann drops `mine out` and adds `mine in`; Bob has dropped `his out` and added `his in`. Her
  // list still contains `his out`, but only because it was there when she opened the job, so it
  // must not return.
  await dispatch(addJob({ ...opened, [field]: ['kept', 'his out', 'mine in'] }, opened));
  expect(await readAsBob(`Jobs/${ann}/${field}/${field}`)).toEqual(['kept', 'mine in', 'his in']);
});

test('a deleted job does not come back', async () => {
  const opened = await addNewJob('gone');
  // The question was about an archived job, which somebody has restored since.
  await expect(dispatch(deleteJob({ id: 'gone', archived: true }))).rejects.toThrow('job-restored');
  // Here the given state agrees with the stored one, neither being archived, so the deletion goes
  // through.
  await dispatch(deleteJob(opened));
  await expect(dispatch(addJob({ ...opened, name: 'Back' }, opened))).rejects.toThrow('job-not-found');
  expect(state().jobs.addError).toBe('job-not-found');
  // Archiving and updating write only some fields. Without a check that the job exists, they would
  // leave a fragment of a job behind.
  await expect(dispatch(archiveJob(opened, true))).rejects.toThrow();
  await expect(dispatch(updateJob('gone', { name: 'Back', description: 'x' }, opened))).rejects.toThrow();
  expect(state().jobs.updateError).toEqual(expect.any(String));
  await expect(dispatch(completeJobNote(opened, { id: 'a', text: 'Clean' }))).rejects.toThrow('job-not-found');
  // Adding, updating and marking each keep their error in a field of their own, so one failure
  // does not show up as another.
  expect(state().jobs.completingNoteError).toBe('job-not-found');
  expect(await dispatch(loadJob('gone'))).toBeNull();
  // After all the refused writes the server still has nothing under this id.
  expect(await readAsBob(`Jobs/${ann}/gone`)).toBeNull();
  expect(held('gone')).toBeUndefined();
});

test('an id from an address reads no part of a job as a job', async () => {
  await addNewJob('whole');
  // Used as a path, this id would lead to the string `Roof` inside the job, which must not pass
  // for a job.
  expect(await dispatch(loadJob('whole/name'))).toBeNull();
});

test('a note is marked by whoever comes first', async () => {
  const job = await addNewJob('marks');
  const note = { id: 'a', text: 'Clean' };
  // The note as the screen shows it tells what is wanted: an unmarked one asks for a mark, a
  // marked one asks for its removal.
  await dispatch(completeJobNote(job, note));
  const marked = { notes: [{ ...note, isMarked: true, completedBy: ann }], submittedBy: ann, lastNoteCompleted: 'a' };
  expect(await readAsBob(`Jobs/${ann}/marks`)).toMatchObject(marked);
  // The screen still showed it without a mark.
  await dispatch(completeJobNote(job, note));
  // The second request also came from an unmarked note, so it asks for what is already so. Simply
  // toggling would have taken the mark away.
  expect(held('marks')).toMatchObject(marked);
  await dispatch(completeJobNote(job, { ...note, isMarked: true }));
  // Taking the mark away also removes `completedBy`.
  expect(held('marks')?.notes).toEqual([{ ...note, isMarked: false }]);
});

test('a mark finds its note when the list has changed on the way', async () => {
  const job = await addNewJob('moved');
  const first = { id: 'first', text: 'Unlock' };
  const note = { id: 'a', text: 'Clean' };
  const admin = await import('../../../backend/functions/shared/firebase');
  // The server hears of this before the app does.
  const moving = admin.database.ref(`Jobs/${ann}/moved/notes`).set([first, note]);
  // Both are started before either is awaited, so the mark is worked out from a list in which `a`
  // is still the first note.
  await Promise.all([moving, dispatch(completeJobNote(job, note))]);
  // The note now stands at index 1. Marking by the old index 0 would have hit `Unlock`.
  expect(await readAsBob(`Jobs/${ann}/moved/notes`)).toEqual([first, { ...note, isMarked: true, completedBy: ann }]);
});

test('a list with gaps reads as a list', async () => {
  await addNewJob('gaps');
  // The Realtime Database gives back keys as sparse as 0 and 900 as an object, not as an array.
  await changeAsBob({ [`Jobs/${ann}/gaps/tasks`]: { 0: 'paint', 900: 'sand' }, [`Jobs/${ann}/gaps/client`]: 'gap' });
  // Both ways of reading have to repair this: the listener that fills the store, and the single
  // fetch of a client's jobs below.
  await soon(() => expect(held('gaps')?.tasks).toEqual(['paint', 'sand']));
  expect((await fetchClientJobs(ann, 'gap'))?.gaps?.tasks).toEqual(['paint', 'sand']);
});

test('a notes text for admins leaves the record that everybody reads', async () => {
  const opened = await addNewJob('text');
  // Making the notes private moves the text from the job to `JobDetails`; a copy left in the job
  // would still be readable to everybody.
  await dispatch(updateJob('text', { privacyLevels: { notes: 'admin' } }, opened));
  expect(await readAsBob(`Jobs/${ann}/text/details`)).toBeNull();
  expect(await readAsBob(`JobDetails/${ann}/text`)).toBe('Key under the mat');
  // `opened` dates from before the notes became private. The text must still go to `JobDetails`,
  // so its place has to follow the stored job and not the opened one.
  await dispatch(updateJob('text', { details: 'Key at the neighbour' }, opened));
  expect(await readAsBob(`Jobs/${ann}/text/details`)).toBeNull();
  // Bob's change brings in the job record anew, and that record has no text. The held job must
  // keep the text that comes from the other place.
  await changeAsBob({ [`Jobs/${ann}/text/name`]: 'Cellar' });
  await soon(() => expect(held('text')).toMatchObject({ name: 'Cellar', details: 'Key at the neighbour' }));
  expect(await dispatch(loadJob('text'))).toMatchObject({ details: 'Key at the neighbour' });

  // The way back moves the text into the job and clears the private copy, so there are never two
  // that could differ.
  await dispatch(updateJob('text', { privacyLevels: { notes: 'public' } }, opened));
  expect(await readAsBob(`Jobs/${ann}/text/details`)).toBe('Key at the neighbour');
  expect(await readAsBob(`JobDetails/${ann}/text`)).toBeNull();

  // Also once the text is emptied.
  await dispatch(updateJob('text', { details: '' }, { details: 'Key at the neighbour' }));
  await dispatch(updateJob('text', { privacyLevels: { notes: 'admin' } }, { privacyLevels: { notes: 'public' } }));
  await dispatch(updateJob('text', { privacyLevels: { notes: 'public' } }, { privacyLevels: { notes: 'admin' } }));
  // With an empty text there is nothing to move in either direction, and the change of privacy
  // must still succeed.
  expect(await readAsBob(`Jobs/${ann}/text/privacyLevels/notes`)).toBe('public');
});

test('a notes text that is being published when another company is opened arrives whole', async () => {
  const own = state().company.data;
  const opened = await addNewJob('left');
  const hidden = { ...opened, privacyLevels: { notes: PrivacyLevels.ADMIN } };
  // The text first has to lie apart from the job, so that publishing it means moving it.
  await dispatch(addJob(hidden, opened));
  // Not awaited here: the company changes while the save is still on its way.
  const saving = dispatch(addJob({ ...hidden, privacyLevels: { notes: PrivacyLevels.PUBLIC } }, hidden));
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company: { ...own, pin: 'other', owner: 'other', adminIds: [] } });
  await saving;
  // The tests that follow need Ann's own company again.
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company: own });
  // The save began for Ann's company and has to end there, even though the store held the pin
  // `other` meanwhile.
  expect(await readAsBob(`Jobs/${ann}/left/details`)).toBe('Key under the mat');
});

test('a deleted client is still found, and so are its jobs', async () => {
  const client = { ...createNewClient(), id: 'smith', name: 'Smith' };
  dispatch(listenClients());
  await addClient(ann, client, null);
  const opened = await addNewJob('ofSmith');
  await dispatch(updateJob(opened.id, { client: client.id }, opened));
  // Deleting keeps the record and sets `deleted`, so jobs that name this client can still show it.
  await deleteClient(ann, client.id);
  // A form that was open meanwhile does not bring it back.
  await expect(addClient(ann, { ...client, city: 'Leeds' }, client)).rejects.toThrow('record-deleted');
  await soon(() => expect(state().clients.data).toEqual({ smith: { ...client, deleted: true } }));
  expect(Object.keys((await fetchClientJobs(ann, 'smith')) ?? {})).toEqual(['ofSmith']);
  // Its invoices may still need another address.
  const deleted = { ...client, deleted: true };
  // The same change of city passes here because the opened state already says deleted. The refused
  // one came from a form that took the client for a living one.
  await addClient(ann, { ...deleted, city: 'York' }, deleted);
  await soon(() => expect(state().clients.data).toEqual({ smith: { ...deleted, city: 'York' } }));
  // Without any jobs the answer is null, not an empty object.
  expect(await fetchClientJobs(ann, 'nobody')).toBeNull();
});

/**
 * The text Hello has five bytes, which agrees with `size`; the storage counts below rely on that.
 */
const pick = (id: string, parent: string): FileRecord => ({
  id,
  name: id,
  ext: 'txt',
  url: 'data:text/plain,Hello',
  size: '5',
  parent,
});
/**
 * The pin is read at each call, so the same helper also uploads into Bob's company in the last
 * test.
 */
const upload = (folder: string, ...ids: string[]) =>
  uploadFiles(
    ids.map((id) => pick(id, folder)),
    `CompanyFiles/${state().company.data.pin}/${folder}`,
  );

/**
 * Asks for the file's own address, since a record and its content could go separately.
 */
const isInStorage = async (file?: FileRecord) => (await fetch(file?.url ?? '')).ok;

test('folders and the used storage count each file once', async () => {
  const folders = vi.fn();
  const stop = listenToFileFolders(ann, true, folders);
  await saveFolder(ann, 'plans', { name: 'Plans', privacy: 'public' }, null);
  const files = await upload('plans', 'one', 'two');
  expect(await isInStorage(files[0])).toBe(true);
  expect(files[0]).toMatchObject({ size: '5', created: expect.stringMatching(/^\d{4}-.*Z$/) });
  await storeFiles(ann, 'plans', files);
  // Storing the same files again must change nothing: two files and 10 bytes, not four and 20.
  await storeFiles(ann, 'plans', files);
  await soon(() =>
    expect(folders).toHaveBeenLastCalledWith([
      expect.objectContaining({ id: 'plans', privacy: 'public', numberOfFiles: 2 }),
    ]),
  );
  await soon(() => expect(state().files.storageUsed).toEqual({ bytes: 10 }));

  // Both deletions include the first file and run at the same time. It may be subtracted only
  // once, otherwise the count would end at -1 and the storage at -5 bytes.
  await Promise.all([deleteFiles(ann, 'plans', files.slice(0, 1)), dispatch(deleteFilesThunk('plans', files))]);
  await soon(() => expect(folders).toHaveBeenLastCalledWith([expect.objectContaining({ numberOfFiles: 0 })]));
  await soon(() => expect(state().files.storageUsed).toEqual({ bytes: 0 }));
  // Whatever a member has written there, others still add files.
  await setDoc(storageUsedOf(ann), { bytes: Number.MAX_SAFE_INTEGER });
  await storeFiles(ann, 'plans', files);
  await deleteFiles(ann, 'plans', files);
  // Deleting the records also removes the content from the storage.
  expect(await isInStorage(files[0])).toBe(false);
  // A folder that is gone is neither updated nor made anew by a late change, and it takes no
  // files.
  await expect(updateFolder(ann, 'gone', { name: 'Back' })).rejects.toThrow('folder-not-found');
  await expect(updateFolder(ann, 'gone', { privacy: 'public' })).rejects.toThrow('folder-not-found');
  await expect(storeFiles(ann, 'gone', files)).rejects.toThrow('folder-not-found');
  stop();
});

test('files whose answer was lost are there once, and one that was deleted since stays so', async () => {
  const files = await upload('plans', 'lost', 'gone');
  // The real function under another name, since the replacement below has to do the true work
  // before it fails.
  const { transact: send } =
    await vi.importActual<typeof import('@/services/server/transact')>('@/services/server/transact');
  // The replacement holds for one call and is used up when it starts, so a `transact` within the
  // deletion would run the real one.
  vi.mocked(transact).mockImplementationOnce(async (work) => {
    await send(work);
    await deleteFiles(ann, 'plans', files.slice(1));
    // Thrown after the files were stored and one was deleted, so the caller sees a failure
    // although its write took effect.
    throw new FirebaseError('unavailable', 'The line broke.');
  });
  await dispatch(storeFilesThunk('plans', files));
  const listed = vi.fn();
  onTestFinished(listenToFiles({ pin: ann, folderId: 'plans', isAdmin: true }, listed));
  // `lost` appears once and `gone` not at all, so the thunk neither stores twice nor brings back
  // the deleted file. This needs `plans` to be empty beforehand, as the first file test leaves it.
  await soon(() => expect(listed).toHaveBeenLastCalledWith([expect.objectContaining({ id: 'lost' })]));
});

test('nothing stays in the storage of files whose folder is gone', async () => {
  const files = await upload('gone', 'homeless');
  await expect(dispatch(storeFilesThunk('gone', files))).rejects.toThrow('folder-not-found');
  // The upload was finished before the storing was refused, so its content has to be removed
  // again. That may happen after the rejection, hence the polling.
  await soon(async () => expect(await isInStorage(files[0])).toBe(false));
});

test("a job's private folder that was deleted during an upload comes back as private as it was", async () => {
  // The job exists but no folder was saved for it, which is the state after such a deletion.
  await addNewJob('private');
  const files = await upload('private', 'offer');
  // The third argument is the privacy known when the upload began. The folder that is made anew
  // takes it, and does not become public.
  await dispatch(storeFilesThunk('private', files, PrivacyLevels.ADMIN));
  const [folder, listed] = [vi.fn(), vi.fn()];
  onTestFinished(listenToFolder(ann, 'private', folder));
  // Listening as an employee, who must be given an empty list although the file is stored.
  onTestFinished(listenToFiles({ pin: ann, folderId: 'private', isAdmin: false }, listed));
  await soon(() => expect(folder).toHaveBeenLastCalledWith(expect.objectContaining({ privacy: 'admin' })));
  await soon(() => expect(listed).toHaveBeenLastCalledWith([]));
});

test('of many files a few are sent at a time, and after a cancel none goes on and none stays', async () => {
  let [sending, most, sent] = [0, 0, 0];
  const send = globalThis.fetch;
  const requests = vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
    // Only POST requests are counted, as these carry the uploads; others pass straight through.
    if (options?.method !== 'POST') return send(address, options);
    // Raised before sending and lowered when the request has ended either way, so `most` holds the
    // largest number under way together.
    most = Math.max(most, ++sending);
    sent++;
    return send(address, options).finally(() => sending--);
  });
  onTestFinished(() => requests.mockRestore());
  const ids = Array.from({ length: 20 }, (_, index) => `file${index}`);
  expect((await upload('plans', ...ids)).map(({ id }) => id)).toEqual(ids);
  // One request for each of the 20 files and four at a time. The line above also shows that
  // results keep the order of the picked files, whichever finishes first.
  expect([sent, most]).toEqual([20, 4]);

  const tasks: UploadTask[] = [];
  const cancel = () => tasks.forEach((task) => task.cancel());
  // `push` returns the new length, so only the first task is given the follow-up: when it has
  // finished, all tasks known by then are cancelled.
  const onTask = (task: UploadTask) => void (tasks.push(task) === 1 && task.then(cancel));
  const picked = ids.map((id) => pick(id, 'plans'));
  const uploads = uploadFiles(picked, `CompanyFiles/${ann}/plans`, onTask);
  // `isStopped` recognises the rejection as a cancel. Had the uploads succeeded, the result would
  // be a list and not true.
  expect(await uploads.catch(isStopped)).toBe(true);
  // The first task was complete before the cancel, so it is the one whose content would stay if
  // nothing cleaned up.
  const name = tasks[0]?.snapshot.ref.fullPath ?? '';
  await soon(() => expect(getStorageUrl(name)).rejects.toThrow('object-not-found'));
  // The first 20 are included here, so fewer than 10 of the second 20 were sent before everything
  // stopped.
  expect(sent).toBeLessThan(30);
});

test('an employee works on jobs that are open to all, in public folders and sees nothing of others', async () => {
  const pin = bob.uid;
  enter(await joinCompanyOf(bob));

  // While this setting is on, an employee may create and delete jobs, which the next two steps do.
  await changeAsBob({ [`Companies/${pin}/openJobAccess`]: true });
  await addNewJob('open');
  await dispatch(deleteJob({ id: 'open', archived: false }));

  const job = await addNewJob('job');
  // From here the setting is off again. Marking a note on the existing job must work without it.
  await changeAsBob({ [`Companies/${pin}/openJobAccess`]: false });
  await dispatch(completeJobNote(job, { id: 'a', text: 'Clean' }));
  expect(held('job')?.notes).toEqual([{ id: 'a', text: 'Clean', isMarked: true, completedBy: ann }]);

  const [folder, files] = [vi.fn(), vi.fn()];
  // Listening begins before the folder exists; storing the first files creates it.
  listenToFolder(pin, 'job', folder);
  const uploaded = await upload('job', 'mine', 'other');
  await dispatch(storeFilesThunk('job', uploaded));
  expect(state().files.addFiles).toMatchObject({ success: true });
  // With a limit of 1 only one of the two files can be listed. After `other` is deleted that has
  // to be `mine`, under its new name.
  listenToFiles({ pin, folderId: 'job', isAdmin: false, limit: 1 }, files);
  await renameFile(pin, pick('mine', 'job'), 'plan');
  await dispatch(deleteFilesThunk('job', uploaded.slice(1)));
  await soon(() => expect(files).toHaveBeenLastCalledWith([expect.objectContaining({ id: 'mine', name: 'plan' })]));
  // An employee may not save a folder that only admins can see.
  await expect(saveFolder(pin, 'secret', { name: 'Pay', privacy: 'admin' }, null)).rejects.toThrow();

  // Uploaded while the folder is still public, but stored only after it has been closed, so the
  // refusal meets content that is already there.
  const late = await upload('job', 'late');
  const { firestore } = await import('../../../backend/functions/shared/firebase');
  await firestore.doc(`CompanyFileFolders/${pin}/FileFolders/job`).update({ privacy: 'admin' });
  // The exact object matters: an employee learns that the folder is private and gets none of its
  // other fields.
  await soon(() => expect(folder).toHaveBeenLastCalledWith({ privacy: 'admin' }));
  await expect(dispatch(storeFilesThunk('job', late))).rejects.toThrow('PERMISSION_DENIED');
  expect(state().files.addFiles).toEqual({ loading: false, error: expect.stringContaining('PERMISSION_DENIED') });
  // The refused file leaves nothing in the storage.
  await soon(async () => expect(await isInStorage(late[0])).toBe(false));
  await firestore.doc(`CompanyFileFolders/${pin}/FileFolders/job`).update({ privacy: 'public' });
  // The listener from before has to survive the closing: it reports the folder again without being
  // started anew.
  await soon(() => expect(folder).toHaveBeenLastCalledWith(expect.objectContaining({ privacy: 'public' })));
});
