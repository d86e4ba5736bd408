import { getForegroundPermissionsAsync, requestForegroundPermissionsAsync } from 'expo-location';
import { requestCameraPermissionsAsync, requestMediaLibraryPermissionsAsync } from 'expo-image-picker';
import { Platform } from 'react-native';
import type { LocationPermission } from '@/store/actions/device';
import { atLeastAndroid13 } from './androidLevel';

/** Up to Android 9, the phone's own camera app takes the right to write to the storage, too. */
export async function askForCamera(withPhoneCamera: boolean): Promise<boolean> {
  const { granted } = await requestCameraPermissionsAsync();
  const isEnough = !withPhoneCamera || Platform.OS !== 'android' || Platform.Version >= 29;
  return granted && (isEnough || (await requestMediaLibraryPermissionsAsync(true)).granted);
}

/** A right to a part of the library only does not count. From Android 13 on the system's picker needs none. */
export async function askForMediaLibrary(): Promise<boolean> {
  if (atLeastAndroid13()) return true;
  const { granted, accessPrivileges } = await requestMediaLibraryPermissionsAsync();
  return granted && accessPrivileges !== 'limited';
}

/** Asks nobody. */
export const checkLocationPermission = (): Promise<LocationPermission> => getForegroundPermissionsAsync();

export const askForLocation = (): Promise<LocationPermission> => requestForegroundPermissionsAsync();
