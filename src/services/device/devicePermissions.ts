import { getForegroundPermissionsAsync, requestForegroundPermissionsAsync } from 'expo-location';
import { requestCameraPermissionsAsync, requestMediaLibraryPermissionsAsync } from 'expo-image-picker';
import type { LocationPermission } from '@/store/actions/device';
import { atLeastAndroid13 } from './androidLevel';

export async function askForCamera(): Promise<boolean> {
  const { granted } = await requestCameraPermissionsAsync();
  return granted;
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
