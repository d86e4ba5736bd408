import { memo, useState } from 'react';
import { Image, Platform } from 'react-native';
import MapView, { type MapViewProps, Marker } from 'react-native-maps';
import markerImage from '@/assets/location-marker.png';
import { colors } from '@/components/theme';
import type { GeoPosition } from '@/domain/records/workDay';
import { useMapPadding } from './liveMaps';

/** About a block, in degrees. */
const SPAN = 0.0015;
/** The library loads no pictures on iPhones. */
const look =
  Platform.OS === 'ios'
    ? { pinColor: colors.highlight }
    : { image: Image.resolveAssetSource(markerImage), anchor: { x: 0.5, y: 0.5 } };

/** The phone's own map around one marked position. */
export const AppMap = memo(function AppMap({ latitude, longitude, ...map }: GeoPosition & MapViewProps) {
  const [isReady, setReady] = useState(false);
  const mapPadding = useMapPadding(map.mapPadding, isReady);
  return (
    <MapView
      region={{ latitude, longitude, latitudeDelta: SPAN, longitudeDelta: SPAN }}
      mapType={Platform.OS === 'ios' ? 'mutedStandard' : undefined}
      {...map}
      mapPadding={mapPadding}
      onMapReady={() => setReady(true)}
    >
      <Marker coordinate={{ latitude, longitude }} {...look} />
    </MapView>
  );
});
