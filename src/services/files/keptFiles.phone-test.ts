import { keepFile, reopenKeptFile } from './keptFiles';

const mockDisk = new Map<string, string>();
const mockCopy = jest.fn();

jest.mock('expo-file-system/legacy', () => ({
  cacheDirectory: 'cache/',
  documentDirectory: 'documents/',
  makeDirectoryAsync: async () => {},
  readDirectoryAsync: async (folder: string) =>
    [...mockDisk.keys()].filter((path) => path.startsWith(folder)).map((path) => path.slice(folder.length)),
  deleteAsync: async (path: string) => void mockDisk.delete(path),
  copyAsync: (files: object) => mockCopy(files),
  moveAsync: async ({ from, to }: { from: string; to: string }) => {
    mockDisk.set(to, mockDisk.get(from)!);
    mockDisk.delete(from);
  },
}));

const recording = 'cache/recording.m4a';
const writeHalf = ({ to }: { to: string }) => mockDisk.set(to, 'hel');

beforeEach(() => {
  mockDisk.clear();
  mockDisk.set(recording, 'hello');
});

test('on a full phone a recording is kept whole, out of the way of the next one', async () => {
  mockCopy.mockImplementation(async (files) => {
    writeHalf(files);
    throw new Error('No space left on device');
  });
  const kept = await keepFile('chat', 'm1-0', recording);
  expect([...mockDisk]).toEqual([[kept, 'hello']]);
  expect(kept).not.toBe(recording);
  expect(await reopenKeptFile('chat', 'm1-0')).toBe(kept);
});

test('what was copied by half when the app ended is not taken for the file', async () => {
  mockCopy.mockImplementation((files) => {
    writeHalf(files);
    return new Promise(() => {});
  });
  void keepFile('chat', 'm1-0', recording);
  await new Promise(setImmediate);
  expect(await reopenKeptFile('chat', 'm1-0')).toBeUndefined();
});
