import { useEffect, useRef } from 'react';
import { type ColorValue, StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { CheckAnimationBlue } from '@/components/animations/checkAnimation';
import { useTimingTransition } from '../motion/animations';
import { AnimationPlayer } from '../motion/AnimationPlayer';
import type { AnimationHandle } from '../motion/animationPlayerProps';
import { PressSurface, type PressSurfaceProps } from '../surfaces/PressSurface';
import { Spinner } from '../feedback/Spinner';
import { Text } from '../text/Text';
import { AppTheme, colors, spacing } from '../theme';

interface CheckMarkButtonProps extends Omit<PressSurfaceProps, 'children' | 'busy'> {
  /** There is something to save. */
  active?: boolean;
  title?: string;
  loading?: boolean;
  spinnerColor?: ColorValue;
}

const FADE = 200;

/** A save button that turns white and shows a check once there is something to save. */
export function CheckMarkButton(props: CheckMarkButtonProps) {
  const { active = false, title, loading = false, spinnerColor, style, ...surface } = props;
  const check = useRef<AnimationHandle>(null);
  useEffect(() => {
    if (!active) {
      check.current?.reset();
      return;
    }
    const timer = setTimeout(() => check.current?.play(), FADE);
    return () => clearTimeout(timer);
  }, [active]);

  const shown = useTimingTransition(active, { duration: FADE });
  const layer = useAnimatedStyle(() => ({ opacity: shown.get() }));
  return (
    <PressSurface
      pressedStyle={styles.pressed}
      {...surface}
      aria-busy={loading}
      style={[AppTheme.button, AppTheme.borderLight, styles.button, style]}
    >
      <Animated.View style={[StyleSheet.absoluteFill, styles.white, layer]} />
      <AnimationPlayer ref={check} source={CheckAnimationBlue} speed={1.2} style={styles.check} />
      <Text numberOfLines={1} style={[AppTheme.titleMedium, !active && styles.quiet]}>
        {title}
      </Text>
      {loading && <Spinner color={spinnerColor} style={styles.spinner} />}
    </PressSurface>
  );
}

const styles = StyleSheet.create({
  button: { maxWidth: 400, paddingHorizontal: 44, overflow: 'hidden' },
  pressed: { opacity: 0.7 },
  white: { backgroundColor: colors.white },
  check: { position: 'absolute', start: 1, width: 40, height: 40 },
  quiet: { opacity: 0.4 },
  spinner: { position: 'absolute', end: spacing('md') },
});
