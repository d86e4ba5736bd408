import AsyncStorage from '@react-native-async-storage/async-storage';
import type { Alert } from '@/domain/platform/alerts';
import type { Translate } from '@/domain/platform/translate';
import { askForCamera, askForMediaLibrary } from './devicePermissions';

export { askForLocation, checkLocationPermission } from './devicePermissions';

type Texts = Translate<'utils:insufficient_permissions' | 'utils:enable_in_settings'>;

/** Asks for the camera: the phone's, or the app's own. Answers whether it may be used. */
export const checkCameraPermission = (alert: Alert, t: Texts, withPhoneCamera = true): Promise<boolean> =>
  ask('camera', () => askForCamera(withPhoneCamera), alert, t);

/** Asks for the library of photos and videos. Answers whether it may be read. */
export const checkMediaLibraryPermission = (alert: Alert, t: Texts): Promise<boolean> =>
  ask('media-library', askForMediaLibrary, alert, t);

/** The first refusal is the person's word. Later ones come from the system unasked, and only its settings help. */
async function ask(key: string, request: () => Promise<boolean>, alert: Alert, t: Texts): Promise<boolean> {
  if (await request()) return true;
  if (await AsyncStorage.getItem(key)) alert(t('utils:insufficient_permissions'), t('utils:enable_in_settings'));
  else void AsyncStorage.setItem(key, 'SHOWN');
  return false;
}
