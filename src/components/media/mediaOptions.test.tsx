import { vi } from 'vitest';
import { t } from '@/i18n';
import { openLibrary } from '@/services/files/mediaPicker';
import type { PickedMedia } from '@/services/files/mediaTypes';
import { mediaOptions, pickMedia } from './mediaOptions';

vi.mock('@/services/files/mediaPicker', () => ({ openCamera: vi.fn(), openLibrary: vi.fn() }));

const photo: PickedMedia = { width: 800, height: 600, uri: 'blob:1', type: 'image' };
const film: PickedMedia = { ...photo, type: 'video' };
const failure = ['Upload Error', 'There was a problem with uploading. Please try another file.'];

test.each([
  ['hands on what was picked', async () => [photo], [[photo], 'image'], undefined],
  ['tells what a camera recorded', async () => [film], [[film], 'video'], undefined],
  ['says nothing when it was closed', async () => undefined, undefined, undefined],
  ['says that nothing came back', async () => [], undefined, failure],
  ['says that the picker failed', () => Promise.reject(new Error('full')), undefined, failure],
])('picking %s', async (_name, open, picked, alerted) => {
  const [onMediaPicked, alert] = [vi.fn(), vi.fn()];
  const option = { ...mediaOptions(false)[0]!, check: async () => true, open };
  const reading = pickMedia(option, { alert, t, onMediaPicked });
  await (alerted ? expect(reading).rejects.toThrow() : reading);
  expect([onMediaPicked.mock.calls[0], alert.mock.calls[0]]).toEqual([picked, alerted]);
});

test('nothing opens without the permission, and a callback that fails is told of', async () => {
  const [images] = mediaOptions(true);
  const alert = vi.fn();
  vi.mocked(openLibrary).mockResolvedValue([photo]);
  await pickMedia({ ...images!, check: async () => false }, { alert, t });
  expect([vi.mocked(openLibrary).mock.calls.length, alert.mock.calls.length]).toEqual([0, 0]);
  const onMediaPicked = () => {
    throw new Error('no room');
  };
  await expect(pickMedia(images!, { alert, t, onMediaPicked })).rejects.toThrow('no room');
  expect(alert).toHaveBeenCalledWith(...failure);
});
