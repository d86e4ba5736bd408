import { memo } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { AppTheme } from '@/components/theme';
import { SearchOverlay } from './SearchOverlay';
import { StaticMap } from './StaticMap';
import { type OnLocation, useLocationSearch } from './useLocationSearch';

interface CurrentLocationStaticMapProps {
  width: number;
  height: number;
  style?: StyleProp<ViewStyle>;
  onLocation: OnLocation;
}

const MIN_HEIGHT = 125;

/** Takes the position once and shows it. */
export const CurrentLocationStaticMap = memo(function CurrentLocationStaticMap(props: CurrentLocationStaticMapProps) {
  const search = useLocationSearch('once', props.onLocation);
  const height = Math.max(MIN_HEIGHT, props.height);
  return (
    <View style={[AppTheme.lightGreyContainer, { height }, props.style]}>
      <StaticMap coords={search.position} width={props.width} height={height} />
      <SearchOverlay {...search} />
    </View>
  );
});
