import { useState } from 'react';
import { Platform } from 'react-native';
import type { MapViewProps } from 'react-native-maps';
import { settings } from '@/settings';

/** iPhones bring their maps. Android's end the app when it was built without Google's key. */
export const hasLiveMaps = Platform.OS !== 'android' || Boolean(settings.GOOGLE_ANDROID_MAPS_API_KEY);

type Padding = MapViewProps['mapPadding'];

/** Android's map ends the app when its padding changes before it is ready: until then it keeps the first one. */
export function useMapPadding(padding: Padding, isReady: boolean): Padding {
  const [first] = useState(padding);
  return isReady || Platform.OS !== 'android' ? padding : first;
}
