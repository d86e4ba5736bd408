import { StyleSheet, View } from 'react-native';
import type { GeoPosition } from '@/domain/records/workDay';
import { getServerUrl } from '@/services/server/serverUrl';
import { settings } from '@/settings';
import { MapPicture } from './MapPicture';

interface StaticMapProps {
  coords?: GeoPosition | null;
  width: number;
  height: number;
}

/** Cut off in equal parts at the top and the bottom. */
const EXTRA_HEIGHT = 100;

/** A picture of the streets around a position, which stays in the middle however narrow the box is. */
export function StaticMap({ coords, width, height }: StaticMapProps) {
  if (!coords) return null;
  const size = { width: Math.round(width), height: Math.round(height) + EXTRA_HEIGHT };
  const query = [
    `markers=${Number(coords.latitude)}%2c%20${Number(coords.longitude)}`,
    `size=${size.width}x${size.height}`,
    'zoom=18',
    `key=${settings.GOOGLE_WEB_STATIC_MAPS_API_KEY}`,
  ];
  const uri = `${settings.STATIC_MAPS_URL || getServerUrl()}/maps/api/staticmap?${query.join('&')}`;
  return (
    <View aria-hidden style={[styles.box, { height }]}>
      <MapPicture uri={uri} {...size} />
    </View>
  );
}

const styles = StyleSheet.create({ box: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' } });
