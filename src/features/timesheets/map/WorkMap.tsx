import { Fragment, useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { Platform, StyleSheet } from 'react-native';
import MapView, { type MapMarker, Marker, Polyline } from 'react-native-maps';
import { useOnChange } from '@/components/hooks/hooks';
import { colors } from '@/components/theme';
import { hasLiveMaps, useMapPadding } from '@/features/workdays/views';
import { placeOf } from './mapPoints';
import { WorkMapPicture } from './WorkMapPicture';
import type { WorkMapProps } from './workMapProps';

const MOVE_MS = 300;
const EDGE_PADDING = { top: 30, right: 30, bottom: 30, left: 30 };
const DASHES = [3, 4];
const isIos = Platform.OS === 'ios';

export const WorkMap = hasLiveMaps ? LiveWorkMap : WorkMapPicture;

/** The pins of a work day, joined in their order. The camera follows the selected one. */
function LiveWorkMap(props: WorkMapProps) {
  const { points, selectedPoint, strokeColor = colors.highlight, topPadding = 0, bottomPadding = 0 } = props;
  const map = useRef<MapView>(null);
  const [pins] = useState(() => new Map<string, MapMarker>());
  const [isReady, setReady] = useState(false);
  const mapPadding = useMapPadding({ top: topPadding, right: 0, bottom: bottomPadding, left: 0 }, isReady);

  const showAll = useCallback(
    (animated: boolean) => {
      const positions = points.map(({ position }) => position);
      if (positions.length > 0) map.current?.fitToCoordinates(positions, { animated, edgePadding: EDGE_PADDING });
    },
    [points],
  );
  useEffect(() => {
    if (!isReady) return undefined;
    // A map that has just become ready has no size yet.
    const timer = setTimeout(() => showAll(false), 1);
    return () => clearTimeout(timer);
  }, [isReady, showAll]);

  useEffect(() => {
    if (!selectedPoint) return undefined;
    map.current?.animateCamera({ center: selectedPoint.position }, { duration: MOVE_MS });
    const timer = setTimeout(() => pins.get(placeOf(selectedPoint))?.showCallout(), MOVE_MS);
    return () => clearTimeout(timer);
  }, [selectedPoint, pins]);
  useOnChange(selectedPoint, (point, before) => {
    if (point || !before) return;
    showAll(true);
    pins.get(placeOf(before))?.hideCallout();
  });

  const layer = useMemo(
    () =>
      points.map((point, index) => {
        const before = points[index - 1];
        return (
          <Fragment key={index}>
            {before && (
              <Polyline
                coordinates={[before.position, point.position]}
                strokeColor={colors.black}
                strokeWidth={isIos ? 1 : 3}
                lineDashPattern={DASHES}
              />
            )}
            <Marker
              ref={(pin) => void (pin && pins.set(placeOf(point), pin))}
              coordinate={point.position}
              title={point.title}
              pinColor={strokeColor}
            />
          </Fragment>
        );
      }),
    [points, strokeColor, pins],
  );
  return (
    <MapView
      ref={map}
      showsPointsOfInterests={false}
      mapType={isIos ? 'mutedStandard' : undefined}
      mapPadding={mapPadding}
      onMapReady={() => setReady(true)}
      style={StyleSheet.absoluteFill}
    >
      {layer}
    </MapView>
  );
}
