import { deleteAsync, downloadAsync, writeAsStringAsync } from 'expo-file-system/legacy';
import { shareAsync } from 'expo-sharing';
import { getFilePath, shareFile } from './files';

jest.mock('expo-sharing', () => ({ shareAsync: jest.fn() }));
jest.mock('expo-file-system/legacy', () => ({
  cacheDirectory: 'file:///cache/',
  EncodingType: { Base64: 'base64' },
  downloadAsync: jest.fn(),
  writeAsStringAsync: jest.fn(),
  deleteAsync: jest.fn(),
}));

const file = { id: 'a1b2c3', name: 'My Report (rev 2)', ext: 'pdf', url: 'https://host/report' };
const path = 'file:///cache/My_Report_rev_2-a1b2.pdf';
const answer = (status: number) => jest.mocked(downloadAsync).mockResolvedValue({ status } as never);

test('a file lies under a safe name', () => {
  expect(getFilePath(file)).toBe(path);
  expect(getFilePath({ ...file, name: '../../etc/passwd', ext: '' })).toBe('file:///cache/etcpasswd-a1b2.txt');
});

test('a file is fetched before it is shared; a failed answer leaves nothing behind', async () => {
  const steps: string[] = [];
  const share = (record = file) =>
    shareFile(
      record,
      () => steps.push('start'),
      () => steps.push('saved'),
    );
  answer(200);
  await share();
  expect(shareAsync).toHaveBeenCalledWith(
    path,
    expect.objectContaining({ dialogTitle: 'Sharing file My Report (rev 2)' }),
  );
  answer(404);
  await expect(share()).rejects.toThrow('Download failed with status 404');
  expect(deleteAsync).toHaveBeenCalledWith(path, { idempotent: true });
  expect(steps).toEqual(['start', 'saved', 'start']);
  await share({ ...file, base64: 'AAAA' } as typeof file);
  expect(writeAsStringAsync).toHaveBeenCalledWith(path, 'AAAA', { encoding: 'base64' });
});
