import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDimensions } from '@/components/theme/useDimensions';
import { hasLocationServices } from '@/services/device/location';
import { onReturn } from '@/services/device/onReturn';
import { AppMap } from './AppMap';
import { hasLiveMaps } from './liveMaps';
import { LOCATION_LOTTIE_SIZE, SearchOverlay } from './SearchOverlay';
import { StaticMap } from './StaticMap';
import { type OnLocation, useLocationSearch } from './useLocationSearch';

interface CurrentLocationMapProps {
  /** The heights of what lies over the map's edges. */
  top: number;
  bottom: number;
  onLocation: OnLocation;
}

/** Fills its parent, and keeps a marker on the phone's position. */
export function CurrentLocationMap({ top, bottom, onLocation }: CurrentLocationMapProps) {
  const search = useLocationSearch('watch', onLocation);
  const { status, retry } = search;
  const window = useDimensions();
  // The person may come from the system's settings.
  const lookAgain = useEffectEvent(async () => {
    if (await hasLocationServices().catch(() => false)) retry();
  });
  useEffect(() => (status === 'failed' ? onReturn(() => void lookAgain()) : undefined), [status]);
  return (
    // Only the retry button takes touches.
    <View pointerEvents={status === 'failed' ? 'auto' : 'none'} style={StyleSheet.absoluteFill}>
      {hasLiveMaps ? (
        <AppMap
          latitude={search.position?.latitude ?? 0}
          longitude={search.position?.longitude ?? 0}
          mapPadding={{ top, bottom, left: 0, right: 0 }}
          style={[StyleSheet.absoluteFill, { minHeight: top + bottom + LOCATION_LOTTIE_SIZE }]}
        />
      ) : (
        <View style={[StyleSheet.absoluteFill, styles.picture, { paddingTop: top, paddingBottom: bottom }]}>
          <StaticMap coords={search.position} {...window} />
        </View>
      )}
      <SearchOverlay {...search} style={{ paddingTop: top, paddingBottom: bottom }} />
    </View>
  );
}

const styles = StyleSheet.create({ picture: { justifyContent: 'center', overflow: 'hidden' } });
