import { onTestFinished, vi } from 'vitest';
import { buildFilesDir } from '@/domain/files/files';
import type { FileRecord } from '@/domain/records/file';
import { enterOwnCompany, soon } from '@/features/testCompany';
import { setServer } from '@/services/server/serverUrl';
import { createStore } from '@/store/createStore';
import { startTestServer } from '../../../../backend/functions/shared/testServer';
import { listenToFiles, listenToFolder } from '../listeners/files';
import { addJob } from '../operations/addJob';
import { createUploader } from '../operations/transfer';
import { createNewJob, getDeletedFiles, getShownFiles, type JobFilesEvent, noFiles, reduceFiles } from './jobForm';

const file = (id: string, name = id): FileRecord => ({ id, name, ext: 'txt', url: 'data:text/plain,Hello' });
const delivered = (...ids: string[]): JobFilesEvent => ({ type: 'delivered', files: ids.map((id) => file(id)) });
const picked = (id: string, name?: string): JobFilesEvent => ({ type: 'picked', files: [file(id, name)] });
const removed = (id: string): JobFilesEvent => ({ type: 'removed', ids: [id] });

test.each<[string, JobFilesEvent[], shown: string[], deleted: string[]]>([
  ["somebody else's file leaves a picked one", [picked('new'), delivered('b', 'a')], ['new', 'b', 'a'], []],
  ['removed ones stay away', [removed('a'), delivered('c', 'b', 'a'), removed('b')], ['c'], ['b', 'a']],
  ['a picked one is only forgotten', [picked('new'), removed('new')], ['a'], []],
  ['what is gone already is not deleted again', [removed('a'), delivered()], [], []],
  ['what a failed save has stored shows once', [picked('new'), delivered('new', 'a')], ['new', 'a'], []],
  ['a name that is taken gets a number', [picked('new', 'a')], ['a~1', 'a'], []],
  ['a picked one is renamed', [picked('new'), { type: 'renamed', id: 'new', name: 'Plan' }], ['Plan', 'a'], []],
])('files in the editor: %s', (_, events, shown, deleted) => {
  const state = [delivered('a'), ...events].reduce(reduceFiles, noFiles);
  expect(getShownFiles(state).map(({ name }) => name)).toEqual(shown);
  expect(getDeletedFiles(state).map(({ name }) => name)).toEqual(deleted);
});

test('saving again after a failure uploads and counts nothing twice', async () => {
  const server = await startTestServer();
  onTestFinished(server.stop);
  setServer(server);
  const store = createStore();
  const { pin } = await enterOwnCompany(store);
  const opened = createNewJob();
  const upload = createUploader();
  const [onTask, onFolder, onFiles] = [vi.fn(), vi.fn(), vi.fn()];
  const save = async (name: string | undefined, ...pending: FileRecord[]) => {
    const files = await upload(pending, buildFilesDir(pin, opened.id), onTask);
    return store.dispatch(addJob(Object.assign({ ...opened, createdAt: 1 }, { name }), null, { files }));
  };

  await expect(save('Roof', file('a'), { ...file('b'), url: 'unreadable' })).rejects.toThrow('unreadable');
  // The rules refuse a job without a name, when its files are stored already.
  await expect(save(undefined, file('a', 'Renamed'))).rejects.toThrow();
  expect(await save('Roof', file('a', 'Renamed'), file('b'))).toMatchObject({ name: 'Roof' });

  expect(onTask).toHaveBeenCalledTimes(2);
  onTestFinished(listenToFolder(pin, opened.id, onFolder));
  onTestFinished(listenToFiles({ pin, folderId: opened.id, isAdmin: true }, onFiles));
  await soon(() => {
    expect(onFolder.mock.lastCall).toMatchObject([{ numberOfFiles: 2 }]);
    expect(onFiles.mock.lastCall).toMatchObject([[{ name: 'b' }, { name: 'Renamed' }]]);
  });
});
