/*
 * Shows a handle's time in a small bubble above the track. Its horizontal place follows the shared
 * value `x` on the UI thread, while the text and the fading come from React props, so a moving
 * finger needs a render only when the time changes.
 */
import { StyleSheet } from 'react-native';
import Animated, { type DerivedValue, useAnimatedStyle } from 'react-native-reanimated';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { useOpacityAnimatedStyle } from '@/components/motion/animations';
import { Text } from '@/components/text/Text';
import { AppTheme, BORDER_RADIUS, colors, iconSize, spacing } from '@/components/theme';
import type { OffsetTime } from '@/domain/dates/dates';
import { is24Hour, localizedMoment } from '@/domain/dates/localizedDates';

interface TimeBubbleProps {
  /**
   * The centre of the handle in pixels, not minutes.
   */
  x: DerivedValue<number>;
  trackWidth: number;
  visible: boolean;
  /** Missing while its handle is unplaced. */
  time?: OffsetTime;
  /** The time is free. */
  isValid: boolean;
}

const BUBBLE_WIDTH = 100;

/** Tells the time of the handle that the finger covers. */
export function TimeBubble({ x, trackWidth, visible, time, isValid }: TimeBubbleProps) {
  const fade = useOpacityAnimatedStyle(visible);
  // Centres the bubble on the handle but keeps it within the track. On a track of 300, x = 20
  // gives 0 instead of -30, and x = 290 gives 200 instead of 240. On a track narrower than the
  // bubble the left edge wins.
  const position = useAnimatedStyle(() => ({
    transform: [{ translateX: Math.max(Math.min(x.get() - BUBBLE_WIDTH / 2, trackWidth - BUBBLE_WIDTH), 0) }],
  }));
  // Must stay below the hooks, which have to run in the same order on each render.
  if (!time) return null;
  const moment = localizedMoment(time);
  return (
    <Animated.View
      aria-hidden
      style={[AppTheme.row, AppTheme.shadow, AppTheme.borderLight, styles.bubble, fade, position]}
    >
      {!isValid && <Icon svgId={SvgIds.info} size={iconSize('xs')} tint={colors.red} />}
      <Text numberOfLines={1} maxFontSizeMultiplier={1} style={AppTheme.subtitleLarge}>
        {moment.format(is24Hour() ? 'H:mm' : 'h:mm')}
        {!is24Hour() && <Text style={AppTheme.textSmallMeta}>{moment.format('a')}</Text>}
      </Text>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  bubble: {
    position: 'absolute',
    top: -50,
    left: 0,
    width: BUBBLE_WIDTH,
    height: 40,
    justifyContent: 'center',
    gap: spacing('xxs'),
    borderRadius: BORDER_RADIUS,
    backgroundColor: colors.white,
  },
});
