import { setBackgroundColorAsync } from 'expo-system-ui';
import { Platform } from 'react-native';
import { setStatusBar } from '@/components/theme/statusBar';
import { setDefaultDeviceOrientation } from '@/services/device/orientation';
import { followTimeZone } from './followTimeZone';

export function prepareDevice(): void {
  setStatusBar('light');
  if (Platform.OS === 'android') setBackgroundColorAsync('white').catch(ignore);
  setDefaultDeviceOrientation().catch(ignore);
  followTimeZone();
}

// The app starts without them.
function ignore(): void {}
