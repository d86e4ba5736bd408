import { Platform } from 'react-native';
import { askForCamera } from './devicePermissions';

jest.mock('expo-location', () => ({}));
jest.mock('expo-image-picker', () => ({
  requestCameraPermissionsAsync: async () => ({ granted: true }),
  requestMediaLibraryPermissionsAsync: async () => ({ granted: false }),
}));

test.each([
  [9, 28, false],
  [10, 29, true],
])('without the right to the storage, Android %d opens its camera: API %d, %s', async (_name, version, opens) => {
  jest.spyOn(Platform, 'Version', 'get').mockReturnValue(version);
  expect(await askForCamera(true)).toBe(opens);
  expect(await askForCamera(false)).toBe(true);
});
