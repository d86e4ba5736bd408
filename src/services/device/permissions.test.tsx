import AsyncStorage from '@react-native-async-storage/async-storage';
import { vi } from 'vitest';
import { t } from '@/i18n';
import { askForCamera } from './devicePermissions';
import { checkCameraPermission, checkMediaLibraryPermission } from './permissions';

vi.mock('./devicePermissions', () => ({ askForCamera: vi.fn(), askForMediaLibrary: async () => false }));

test('only a refusal after the first one points to the settings, for each permission', async () => {
  await AsyncStorage.clear();
  const alert = vi.fn();
  vi.mocked(askForCamera).mockResolvedValue(false);
  expect(await checkCameraPermission(alert, t)).toBe(false);
  await checkMediaLibraryPermission(alert, t);
  expect(alert).not.toHaveBeenCalled();
  await checkCameraPermission(alert, t);
  expect(alert).toHaveBeenCalledWith('Insufficient Permissions', 'Enable this permission in your device settings');
  vi.mocked(askForCamera).mockResolvedValue(true);
  expect(await checkCameraPermission(alert, t)).toBe(true);
  expect(alert).toHaveBeenCalledTimes(1);
});
