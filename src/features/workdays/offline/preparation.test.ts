import { vi } from 'vitest';
import { buildDefaultWorkDay } from '@/domain/workDays/defaultWorkDay';
import { uploadFileWithProgress } from '@/services/files/fileStorage';
import { Geocoder } from '../geocoding/geocoder';
import { prepareOfflineWorkDay } from './preparation';

vi.mock('@/services/files/fileStorage', () => ({ uploadFileWithProgress: vi.fn() }));

test('a photo is uploaded until that works, and not again while its address cannot be found', async () => {
  const upload = vi.mocked(uploadFileWithProgress, { partial: true });
  upload.mockRejectedValueOnce(new Error('no signal')).mockResolvedValue({ downloadUrl: 'https://stored' });
  const down = new Error('down');
  vi.spyOn(Geocoder, 'geocode').mockRejectedValueOnce(down).mockRejectedValueOnce(down).mockResolvedValue('Wharf');
  const workDay = buildDefaultWorkDay('pin', 'eve', '2024-03-05', 'eve', {
    startPosition: { latitude: 1, longitude: 2 },
    clockInPhotoLocal: { url: 'data:image/png;base64,iVBORw0KGgo=', width: 8, height: 8 },
  });
  const clockInPhoto = { url: 'https://stored', width: 8, height: 8 };

  expect(await prepareOfflineWorkDay(workDay)).toEqual({ found: {}, isComplete: false });
  expect(await prepareOfflineWorkDay(workDay)).toEqual({ found: { clockInPhoto }, isComplete: false });
  expect(await prepareOfflineWorkDay(workDay)).toEqual({
    found: { clockInPhoto, startLocation: 'Wharf' },
    isComplete: true,
  });
  expect(upload).toHaveBeenCalledTimes(2);
});
