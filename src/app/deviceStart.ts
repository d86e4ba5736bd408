import { lockAsync, OrientationLock, unlockAsync } from 'expo-screen-orientation';
import { StatusBar } from 'expo-status-bar';
import { setBackgroundColorAsync } from 'expo-system-ui';
import { Dimensions, Platform } from 'react-native';

const SMALLEST_TABLET = 600;

/** Phones stay upright, tablets turn freely. */
export const setDefaultDeviceOrientation = (): Promise<void> =>
  isTablet() ? unlockAsync() : lockAsync(OrientationLock.PORTRAIT_UP);

export function prepareDevice(): void {
  StatusBar.setStyle('light');
  if (Platform.OS === 'android') setBackgroundColorAsync('white').catch(ignore);
  setDefaultDeviceOrientation().catch(ignore);
}

function isTablet(): boolean {
  if (Platform.OS === 'ios') return Platform.isPad;
  const { width, height } = Dimensions.get('screen');
  return Math.min(width, height) >= SMALLEST_TABLET;
}

// The app starts without them.
function ignore(): void {}
