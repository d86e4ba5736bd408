import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import Svg, { Circle } from '@/components/icons/svg';
import { FadeView } from '@/components/motion/FadeView';
import { useButtonsWidth } from '@/components/screen/FloatingRoom';
import { useIsTabRoute } from '@/components/screen/useIsTabRoute';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { Text } from '@/components/text/Text';
import { ACTION_BUTTON_SIZE, AppTheme, colors, fontScale, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';

const RING_SIZE = 28;
const RING_STROKE = 5;
/** With its text and a gap. Beside wider buttons only the ring is left. */
const FULL_WIDTH = 150;

/** Floats in the corner that the screen's own buttons leave free. */
export function CompanyOnboardingChecklistButton({ progress, onPress }: { progress: number; onPress: () => void }) {
  const { webLayout, width } = useDimensions();
  const buttons = useButtonsWidth();
  const isFull = webLayout || !buttons || width - buttons - 2 * spacing('lg') >= FULL_WIDTH * fontScale;
  const { bottom } = useSafeAreaInsets();
  const marginBottom = useIsTabRoute() ? 0 : bottom;
  return (
    <FadeView fadeInDuration={250} style={[styles.place, webLayout ? styles.wide : styles.narrow, { marginBottom }]}>
      <PressSurface
        accessibilityLabel={`Get Started, ${Math.round(progress * 100)}%`}
        onPress={onPress}
        pressedStyle={styles.pressed}
        hoverStyle={AppTheme.shadowDark}
        style={[AppTheme.row, AppTheme.borderLight, AppTheme.shadow, styles.pill, !isFull && styles.round]}
      >
        {isFull && <Text style={AppTheme.title}>Get Started</Text>}
        <ProgressCircle progress={progress} />
      </PressSurface>
    </FadeView>
  );
}

function ProgressCircle({ progress }: { progress: number }) {
  const radius = (RING_SIZE - RING_STROKE) / 2;
  const length = 2 * Math.PI * radius;
  const ring = { cx: RING_SIZE / 2, cy: RING_SIZE / 2, r: radius, fill: 'none', strokeWidth: RING_STROKE };
  return (
    <View style={styles.fromTop}>
      <Svg width={RING_SIZE} height={RING_SIZE}>
        <Circle {...ring} stroke={colors.bgDark} />
        <Circle {...ring} stroke={colors.highlight} strokeDasharray={`${progress * length} ${length}`} />
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({
  place: { position: 'absolute' },
  narrow: { bottom: spacing('lg'), start: spacing('lg') },
  wide: { bottom: spacing('xl'), end: spacing('xl') },
  pill: {
    height: ACTION_BUTTON_SIZE,
    gap: spacing('sm'),
    paddingStart: spacing('lg'),
    paddingEnd: spacing('md'),
    borderRadius: ACTION_BUTTON_SIZE / 2,
    backgroundColor: colors.white,
  },
  round: { width: ACTION_BUTTON_SIZE, justifyContent: 'center', paddingStart: 0, paddingEnd: 0 },
  pressed: { backgroundColor: colors.highlightFaded },
  fromTop: { transform: [{ rotate: '-90deg' }] },
});
