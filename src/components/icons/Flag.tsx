import { Image, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import flags from '@/assets/flags.webp';
import { getFlag, getRegionData } from '@/domain/regions/regions';
import { isRTL } from '../theme/direction';

interface FlagProps {
  /** ISO 3166-1 alpha-2, in either letter case. */
  code: string;
  size?: number;
  style?: StyleProp<ViewStyle>;
}

const countries = getRegionData();
/** Where a country stands in the picture of all flags. */
const places = { us: 0, ...Object.fromEntries(countries.map(({ alpha2 }, index) => [alpha2, index])) };
const COLUMNS = 14;
const ROWS = Math.ceil(countries.length / COLUMNS);
/** Cuts the flags' edges off, where the ones beside them shine through. */
const ZOOM = 1.04;

/** A country's flag, square. */
export function Flag({ code, size = 35, style }: FlagProps) {
  const place = getFlag(places, code);
  const column = place % COLUMNS;
  const side = size * ZOOM;
  const edge = (side - size) / 2;
  return (
    <View aria-hidden style={[styles.box, { width: size, height: size, borderRadius: size / 6 }, style]}>
      <Image
        source={flags}
        accessibilityIgnoresInvertColors
        style={{
          position: 'absolute',
          width: COLUMNS * side,
          height: ROWS * side,
          top: -Math.floor(place / COLUMNS) * side - edge,
          // The picture itself does not mirror.
          start: -(isRTL ? COLUMNS - 1 - column : column) * side - edge,
        }}
      />
      <View style={[StyleSheet.absoluteFill, styles.rim, { borderRadius: size / 6 }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  box: { overflow: 'hidden' },
  // Many flags are white, like the paper around them.
  rim: { borderWidth: 1, borderColor: 'rgba(12, 29, 36, 0.14)' },
});
