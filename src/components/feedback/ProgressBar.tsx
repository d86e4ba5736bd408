import { memo, useEffect, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { t } from '@/i18n';
import { colors } from '../theme';

interface ProgressBarProps {
  /** From 0 to 1. */
  progress: number;
  /** What advances, for screen readers. */
  label?: string;
  style?: StyleProp<ViewStyle>;
}

/** A thin bar whose fill slides to its share of the width. */
export const ProgressBar = memo(function ProgressBar({ progress, label, style }: ProgressBarProps) {
  const [width, setWidth] = useState<number>();
  const fill = useSharedValue(0);
  useEffect(() => {
    if (width !== undefined) fill.set(withTiming(width * progress));
  }, [fill, width, progress]);
  const fillStyle = useAnimatedStyle(() => ({ width: fill.get() }));
  return (
    <View
      role="progressbar"
      aria-label={label ?? t('common:progress')}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(progress * 100)}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      style={[styles.track, style]}
    >
      <Animated.View style={[styles.fill, fillStyle]} />
    </View>
  );
});

const styles = StyleSheet.create({
  track: { width: '100%', height: 4, overflow: 'hidden', backgroundColor: colors.bgDark },
  fill: { height: '100%', backgroundColor: colors.highlight },
});
