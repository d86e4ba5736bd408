import { memo } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Svg, { Path, Rect } from '@/components/icons/svg';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { t } from '@/i18n';
import { describePlace, type LocationProps } from './addresses';
import { rowStyles } from './rowStyles';

/** Where a work day was clocked in and out, between two pieces of a map. */
export const Location = memo(function Location({ workDay, onMapPress, style }: LocationProps) {
  const { startPosition, startLocation, endPosition, endLocation } = workDay;
  const text = { numberOfLines: 2, allowFontScaling: false };
  return (
    <QuietSurface disabled={!onMapPress} onPress={onMapPress} style={[AppTheme.row, styles.line, style]}>
      <MapPicture />
      <Text {...text} style={[styles.address, !startLocation && styles.unknown]}>
        {describePlace(startPosition, startLocation)}
      </Text>
      <Text {...text} style={[styles.address, rowStyles.endAligned, !endLocation && styles.unknown]}>
        {describePlace(endPosition, endLocation, t('common:end_location'))}
      </Text>
      <MapPicture style={styles.flipped} />
    </QuietSurface>
  );
});

const HEIGHT = 45;
const WATER = '#BFDDE3';
const PARK = '#DDE7CF';

const MapPicture = ({ style }: { style?: StyleProp<ViewStyle> }) => (
  <View aria-hidden style={[styles.picture, style]}>
    <Svg width={56} height={HEIGHT + 1} viewBox="9 0 56 45">
      <Rect width={74} height={46} fill={colors.bgAlt} />
      <Path d="M-4 36C18 30 22 20 40 18S66 8 80 2" stroke={WATER} strokeWidth={11} fill="none" />
      <Path d="M14-4l9 54M50-4l7 54M-4 12l84 6" stroke={colors.white} strokeWidth={4} fill="none" />
      <Path d="M31 30l17 1 1 12-17-1z" fill={PARK} />
    </Svg>
  </View>
);

const styles = StyleSheet.create({
  line: {
    ...AppTheme.borderLight,
    height: HEIGHT,
    gap: spacing('sm'),
    overflow: 'hidden',
    borderRadius: 15,
    backgroundColor: colors.white,
  },
  address: { ...AppTheme.textSmall, flex: 1 },
  unknown: { color: colors.empty },
  picture: { opacity: 0.8 },
  flipped: { transform: [{ scaleX: -1 }] },
});
