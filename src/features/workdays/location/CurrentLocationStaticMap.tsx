import { StyleSheet, View } from 'react-native';
import { AppTheme, MAX_CENTER_MODAL_WIDTH } from '@/components/theme';
import { SearchOverlay } from './SearchOverlay';
import { StaticMap } from './StaticMap';
import { type OnLocation, useLocationSearch } from './useLocationSearch';

const HEIGHT = 200;

/** Takes the position once and shows it. In a low window it is the first to give way. */
export function CurrentLocationStaticMap({ onLocation }: { onLocation: OnLocation }) {
  const search = useLocationSearch('once', onLocation);
  return (
    <View style={[AppTheme.lightGreyContainer, styles.map]}>
      <StaticMap coords={search.position} width={MAX_CENTER_MODAL_WIDTH} height={HEIGHT} />
      <SearchOverlay {...search} />
    </View>
  );
}

const styles = StyleSheet.create({
  map: { flexShrink: 1, height: HEIGHT, minHeight: 56, justifyContent: 'center', overflow: 'hidden' },
});
