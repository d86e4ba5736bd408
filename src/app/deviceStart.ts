import { StatusBar } from 'expo-status-bar';
import { setBackgroundColorAsync } from 'expo-system-ui';
import { Platform } from 'react-native';
import { setDefaultDeviceOrientation } from '@/services/device/orientation';

export function prepareDevice(): void {
  StatusBar.setStyle('light');
  if (Platform.OS === 'android') setBackgroundColorAsync('white').catch(ignore);
  setDefaultDeviceOrientation().catch(ignore);
}

// The app starts without them.
function ignore(): void {}
