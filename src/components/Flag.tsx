/*
 * Shows a country code as a flag made of text where the system draws such flags, and otherwise as
 * two letters in a ring. Both ways use the code that getFlag picks from the table of regions.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { getFlag, getRegionData } from '@/domain/regions';
import { drawsFlags } from './drawsFlags';
import { Text } from './Text';
import { colors, fontWeightStyle } from './theme';

interface FlagProps {
  /** ISO 3166-1 alpha-2, in either letter case. */
  code: string;
  size?: number;
  style?: StyleProp<ViewStyle>;
}

/**
 * Each code maps to itself, so the lookup yields a code and not a picture.
 */
const flags = { us: 'us', ...Object.fromEntries(getRegionData().map(({ alpha2 }) => [alpha2, alpha2])) };

/** The two letters that stand together for a flag. */
const flagText = (alpha2: string): string =>
  [...alpha2].map((letter) => String.fromCodePoint(letter.charCodeAt(0) + 0x1f1e6 - 0x61)).join('');

/** A country's flag, square. Where the system has none, its letters in a ring. */
export function Flag({ code, size = 35, style }: FlagProps) {
  // Has to be in lower case, since flagText counts from 'a': 'us' becomes U+1F1FA and U+1F1F8.
  const alpha2 = getFlag(flags, code);
  const place = { width: size, height: size };
  if (drawsFlags()) {
    return (
      <View aria-hidden style={[styles.box, place, style]}>
        <Text allowFontScaling={false} style={{ fontSize: size * 0.8, lineHeight: size }}>
          {flagText(alpha2)}
        </Text>
      </View>
    );
  }
  // The text scales with the size, 12.6 for the usual 35, and ignores the system's font scale so
  // that it stays inside the ring.
  return (
    <View aria-hidden style={[styles.box, styles.ring, place, { borderRadius: size / 2 }, style]}>
      <Text allowFontScaling={false} style={[styles.letters, { fontSize: size * 0.36, lineHeight: size * 0.5 }]}>
        {alpha2.toUpperCase()}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { alignItems: 'center', justifyContent: 'center' },
  ring: { borderWidth: 2, borderColor: colors.highlight, backgroundColor: colors.highlightFaded },
  letters: { ...fontWeightStyle('bold'), color: colors.highlight },
});
