import AsyncStorage from '@react-native-async-storage/async-storage';
import { vi } from 'vitest';
import { takeClockPhoto } from './clockPhoto';

vi.mock('@/services/files/mediaPicker', () => ({ takeSelfie: async () => undefined }));

test.each([
  ['right after a press', true, 0],
  ['with another press when the first is long past', false, 1],
])('a browser opens its camera %s', async (_, isActive, times) => {
  await AsyncStorage.setItem('PHOTO_EXPLANATION_SHOWN', 'TRUE');
  vi.stubGlobal('navigator', { userActivation: { isActive } });
  const explain = vi.fn(async () => {});
  await expect(takeClockPhoto({ alert: vi.fn(), explain })).rejects.toThrow('canceled');
  expect(explain).toHaveBeenCalledTimes(times);
});
