import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { SearchingPin } from '@/components/animations/SearchingPin';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { SvgIds } from '@/components/icons/Icon';
import { MotionView } from '@/components/motion/MotionView';
import { useFade } from '@/components/motion/useFade';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, DEVICE_WIDTH, HORIZONTAL_PADDING } from '@/components/theme';
import { t } from '@/i18n';
import type { LocationSearch } from './useLocationSearch';

export const LOCATION_LOTTIE_SIZE = Math.min(DEVICE_WIDTH / 2, 100);

/** Covers a map until the position is known. */
export function SearchOverlay({ position, status, retry, style }: LocationSearch & { style?: StyleProp<ViewStyle> }) {
  const { drawn, fadeStyle } = useFade(!position, { fadeIn: 0, fadeOut: 200 });
  if (!drawn) return null;
  return (
    <MotionView pointerEvents="box-none" style={[StyleSheet.absoluteFill, styles.overlay, style, fadeStyle]}>
      {status === 'failed' ? (
        <ButtonSmall bigPadding svgId={SvgIds.location} label={t('common:find_location')} onPress={retry} />
      ) : (
        <View
          pointerEvents="none"
          role="progressbar"
          aria-label={t('common:finding_location_message')}
          style={styles.search}
        >
          <SearchingPin style={styles.animation} />
        </View>
      )}
      {status === 'slow' && (
        <Text style={[AppTheme.textSmallMeta, AppTheme.centerText]}>{t('errors:location_taking_too_long')}</Text>
      )}
    </MotionView>
  );
}

const styles = StyleSheet.create({
  overlay: { ...AppTheme.alignCenter, paddingHorizontal: HORIZONTAL_PADDING, backgroundColor: colors.lightGrey },
  // In a narrow strip it leaves room for the text.
  search: { flexShrink: 1 },
  animation: { flexShrink: 1, width: LOCATION_LOTTIE_SIZE, height: LOCATION_LOTTIE_SIZE },
});
