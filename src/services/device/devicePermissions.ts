import { getForegroundPermissionsAsync, requestForegroundPermissionsAsync } from 'expo-location';
import { requestCameraPermissionsAsync, requestMediaLibraryPermissionsAsync } from 'expo-image-picker';
import { Platform } from 'react-native';
import type { LocationPermission } from '@/store/actions/device';

const FREE_PICKER_LEVEL = 33;

export async function askForCamera(): Promise<boolean> {
  const { granted } = await requestCameraPermissionsAsync();
  return granted;
}

/** A right to a part of the library only does not count. From Android 13 on the system's picker needs none. */
export async function askForMediaLibrary(): Promise<boolean> {
  if (Platform.OS === 'android' && Platform.Version >= FREE_PICKER_LEVEL) return true;
  const { granted, accessPrivileges } = await requestMediaLibraryPermissionsAsync();
  return granted && accessPrivileges !== 'limited';
}

/** Asks nobody. */
export const checkLocationPermission = (): Promise<LocationPermission> => getForegroundPermissionsAsync();

export const askForLocation = (): Promise<LocationPermission> => requestForegroundPermissionsAsync();
