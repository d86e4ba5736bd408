import {
  createDownloadResumable,
  deleteAsync,
  FileSystemSessionType,
  getInfoAsync,
  moveAsync,
  writeAsStringAsync,
} from 'expo-file-system/legacy';
import { startActivityAsync } from 'expo-intent-launcher';
import { shareAsync } from 'expo-sharing';
import { downloadBase64, getFilePath, offerFile, openFile, shareFile } from './files';

jest.mock('expo-intent-launcher', () => ({ startActivityAsync: jest.fn(async () => ({})) }));
jest.mock('expo-sharing', () => ({ shareAsync: jest.fn() }));
jest.mock('expo-file-system/legacy', () => ({
  cacheDirectory: 'file:///cache/',
  EncodingType: { Base64: 'base64' },
  FileSystemSessionType: { FOREGROUND: 1 },
  // Android never answers when a plain one breaks off midway.
  downloadAsync: () => new Promise(() => {}),
  createDownloadResumable: jest.fn(),
  writeAsStringAsync: jest.fn(),
  getInfoAsync: jest.fn(),
  getContentUriAsync: async (path: string) => path.replace('file:', 'content:'),
  moveAsync: jest.fn(),
  deleteAsync: jest.fn(),
}));

const file = { id: 'a1b2c3', name: 'My Report (rev 2)', ext: 'pdf', url: 'https://host/report' };
const path = 'file:///cache/My_Report_rev_2-a1b2.pdf';
const answer = (status: number) =>
  jest.mocked(createDownloadResumable).mockReturnValue({ downloadAsync: async () => ({ status }) } as never);

beforeEach(() => jest.clearAllMocks());

test('a file lies under a safe name', () => {
  expect(getFilePath(file)).toBe(path);
  expect(getFilePath({ ...file, name: '../../etc/passwd', ext: '' })).toBe('file:///cache/etcpasswd-a1b2.txt');
  expect(getFilePath({ ...file, id: '/../x', name: 'a', ext: 'x/../mp.jpg' })).toBe('file:///cache/a-.x..mp.jpg');
});

test('a file is fetched before it is shared; a failed one leaves nothing behind', async () => {
  const steps: string[] = [];
  const share = () =>
    shareFile(
      file,
      () => steps.push('start'),
      () => steps.push('saved'),
    );
  answer(200);
  await share();
  expect(shareAsync).toHaveBeenCalledWith(
    path,
    expect.objectContaining({ dialogTitle: 'Sharing file My Report (rev 2)' }),
  );
  expect(moveAsync).toHaveBeenCalledTimes(1);

  answer(404);
  await expect(share()).rejects.toThrow('Download failed with status 404');
  // On iPhones the background waits for a connection, however long.
  jest.mocked(createDownloadResumable).mockImplementation((_url, _path, { sessionType } = {}) => {
    const breakOff = () =>
      sessionType === FileSystemSessionType.FOREGROUND
        ? Promise.reject(new Error('connection lost'))
        : new Promise(() => {});
    return { downloadAsync: breakOff } as never;
  });
  await expect(share()).rejects.toThrow('connection lost');
  const parts = jest.mocked(createDownloadResumable).mock.calls.map(([, part]) => part);
  expect(jest.mocked(deleteAsync).mock.calls.map(([part]) => part)).toEqual(parts.slice(1));
  expect(moveAsync).toHaveBeenCalledTimes(1);
  expect(steps).toEqual(['start', 'saved', 'start', 'start']);
});

test('a file that is here already opens without being fetched', async () => {
  answer(200);
  const onStart = jest.fn();
  jest.mocked(getInfoAsync).mockResolvedValueOnce({ exists: false } as never);
  await openFile(file, onStart);
  jest.mocked(getInfoAsync).mockResolvedValueOnce({ exists: true, uri: path } as never);
  await openFile(file, onStart);
  expect(onStart).toHaveBeenCalledTimes(1);
  const view = expect.objectContaining({ data: path.replace('file:', 'content:') });
  expect(jest.mocked(startActivityAsync).mock.calls).toEqual([
    ['android.intent.action.VIEW', view],
    ['android.intent.action.VIEW', view],
  ]);

  jest.mocked(getInfoAsync).mockResolvedValueOnce({ exists: true, uri: path } as never);
  jest.mocked(startActivityAsync).mockRejectedValueOnce(new Error('ActivityNotFound'));
  await expect(openFile(file)).rejects.toThrow('No app associated with this mime type');
});

test('a second press, while the window of the first is open, is no failure', async () => {
  const refuse = (code: string) => async () => Promise.reject(Object.assign(new Error('Call rejected'), { code }));
  jest.mocked(getInfoAsync).mockResolvedValueOnce({ exists: true, uri: path } as never);
  jest.mocked(startActivityAsync).mockImplementationOnce(refuse('E_ACTIVITY_ALREADY_STARTED'));
  await openFile(file);
  jest.mocked(shareAsync).mockImplementationOnce(refuse('ERR_SHARING_IN_PROGRESS'));
  await downloadBase64('Invoice 7.PDF', 'AAAA', 'application/pdf');
  jest.mocked(shareAsync).mockImplementationOnce(refuse('ERR_SHARING_FAILED'));
  await expect(offerFile(path)).rejects.toThrow('Call rejected');
});

test('what the server has made is written and shared', async () => {
  const onStart = jest.fn();
  await downloadBase64('Invoice 7.PDF', 'AAAA', 'application/pdf', onStart);
  expect(onStart).toHaveBeenCalledWith(expect.objectContaining({ name: 'Invoice 7', ext: 'pdf', base64: 'AAAA' }));
  expect(writeAsStringAsync).toHaveBeenCalledWith(expect.stringContaining('Invoice_7'), 'AAAA', { encoding: 'base64' });
  expect(shareAsync).toHaveBeenCalledTimes(1);
});
