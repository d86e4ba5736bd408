import { memo } from 'react';
import { type ColorValue, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { interpolate, type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { isRTL } from '@/components/theme/direction';
import { colors } from '@/components/theme';

interface AnimatedPaginationProps {
  slideWidth: number;
  slideCount: number;
  scrollX: SharedValue<number>;
  dotSize?: number;
  inactiveColor?: ColorValue;
  activeColor?: ColorValue;
  style?: StyleProp<ViewStyle>;
}

const GAP = 5;

/** A dot for each slide; the active one follows the finger. */
export const AnimatedPagination = memo(function AnimatedPagination(props: AnimatedPaginationProps) {
  const { slideWidth, slideCount, scrollX, dotSize = 8, style } = props;
  const { inactiveColor = colors.lightGreyBorder, activeColor = colors.empty } = props;
  const dot = { width: dotSize, height: dotSize, borderRadius: dotSize / 2, marginHorizontal: GAP };
  const move = useAnimatedStyle(() => {
    const way = slideCount * (dotSize + 2 * GAP);
    const offset = interpolate(scrollX.get(), [0, slideCount * slideWidth], [0, way]);
    return { transform: [{ translateX: isRTL ? -offset : offset }] };
  });
  return (
    <View aria-hidden style={[styles.row, style]}>
      {Array.from({ length: slideCount }, (_, index) => (
        <View key={index} style={[dot, { backgroundColor: inactiveColor }]} />
      ))}
      <Animated.View style={[dot, styles.active, { backgroundColor: activeColor }, move]} />
    </View>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignSelf: 'center' },
  active: { position: 'absolute', start: 0 },
});
