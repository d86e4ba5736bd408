import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { type DerivedValue, useAnimatedStyle } from 'react-native-reanimated';
import type { Stretch } from './timeline';

export const TRACK_HEIGHT = 50;
export const LINE_WIDTH = 2;

interface RangesProps {
  ranges: readonly (Stretch & { color?: string })[];
  minuteWidth: number;
}

interface SelectionProps {
  startX: DerivedValue<number>;
  endX: DerivedValue<number>;
  color: string;
}

/** Paints the free time between the handles. */
export const SelectedRanges = memo(function SelectedRanges({
  ranges,
  minuteWidth,
  ...selection
}: RangesProps & SelectionProps) {
  return ranges.map(({ start, end }) => (
    <SelectedRange key={start} from={start * minuteWidth} to={end * minuteWidth} {...selection} />
  ));
});

function SelectedRange({ from, to, startX, endX, color }: SelectionProps & { from: number; to: number }) {
  const extent = useAnimatedStyle(() => {
    const left = Math.max(startX.get(), from);
    return { left, width: Math.max(Math.min(endX.get(), to) - left, 0) };
  });
  return <Animated.View style={[styles.band, styles.selected, { backgroundColor: color }, extent]} />;
}

export const BlockedRanges = memo(function BlockedRanges({ ranges, minuteWidth }: RangesProps) {
  return ranges.map(({ start, end, color }, index) => (
    <View
      key={index}
      style={[
        styles.band,
        styles.blocked,
        { left: start * minuteWidth, width: (end - start) * minuteWidth, backgroundColor: color },
      ]}
    />
  ));
});

export const TimeCursor = memo(function TimeCursor({ x, color }: { x: DerivedValue<number>; color: string }) {
  const position = useAnimatedStyle(() => ({ transform: [{ translateX: x.get() }] }));
  return <Animated.View style={[styles.band, styles.cursor, { backgroundColor: color }, position]} />;
});

const styles = StyleSheet.create({
  band: { position: 'absolute', top: 0, bottom: 0, pointerEvents: 'none' },
  selected: { opacity: 0.9 },
  blocked: { opacity: 0.5 },
  cursor: { left: -LINE_WIDTH / 2, width: LINE_WIDTH },
});
