import { lockAsync, OrientationLock, unlockAsync } from 'expo-screen-orientation';
import { Dimensions, Platform } from 'react-native';

const SMALLEST_TABLET = 600;

/** Phones stay upright, tablets turn freely. */
export const setDefaultDeviceOrientation = (): Promise<void> =>
  isTablet() ? unlockAsync() : lockAsync(OrientationLock.PORTRAIT_UP);

/** For what is watched lying down. */
export const unlockDeviceOrientation = (): Promise<void> => unlockAsync();

function isTablet(): boolean {
  if (Platform.OS === 'ios') return Platform.isPad;
  const { width, height } = Dimensions.get('screen');
  return Math.min(width, height) >= SMALLEST_TABLET;
}
