import { Platform } from 'react-native';
import type { DeviceInfo } from '@/domain/records/workDay';

/** The kind of device, for the edit history. */
export function getDeviceInfo(): DeviceInfo | null {
  if (Platform.OS === 'ios') {
    return { id: `ios-${Platform.Version}`, brand: 'Apple', model: Platform.isPad ? 'iPad' : 'iPhone' };
  }
  if (Platform.OS !== 'android') return null;
  const { Brand: brand, Model: model } = Platform.constants;
  return brand && model ? { id: `android-${Platform.Version}`, brand, model } : null;
}
