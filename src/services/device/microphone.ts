import { getRecordingPermissionsAsync, requestRecordingPermissionsAsync } from 'expo-audio';
import { type Permission, PermissionsAndroid, Platform } from 'react-native';
import { atLeastAndroid13 } from './androidLevel';

/** Whether recording is allowed. Asks nobody. */
export async function hasMicrophone(): Promise<boolean> {
  if (Platform.OS !== 'android') return (await getRecordingPermissionsAsync()).granted;
  const answers = await Promise.all(androidPermissions().map((permission) => PermissionsAndroid.check(permission)));
  return answers.every(Boolean);
}

export async function askForMicrophone(): Promise<boolean> {
  if (Platform.OS !== 'android') return (await requestRecordingPermissionsAsync()).granted;
  const answers = await PermissionsAndroid.requestMultiple(androidPermissions());
  return androidPermissions().every((permission) => answers[permission] === 'granted');
}

function androidPermissions(): Permission[] {
  const microphone = 'android.permission.RECORD_AUDIO';
  if (atLeastAndroid13()) return [microphone];
  return [microphone, 'android.permission.WRITE_EXTERNAL_STORAGE', 'android.permission.READ_EXTERNAL_STORAGE'];
}
