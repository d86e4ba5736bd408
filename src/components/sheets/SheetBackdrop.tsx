import type { BottomSheetBackdropProps } from '@gorhom/bottom-sheet';
import { Pressable, StyleSheet } from 'react-native';
import Animated, { interpolate, useAnimatedStyle } from 'react-native-reanimated';
import { useShadePress } from '../dialogs/useShadePress';
import { colors } from '../theme';

interface SheetBackdropProps extends BottomSheetBackdropProps {
  onPress?: () => void;
}

/** The shade behind a sheet; it comes and goes with the sheet's way to its first stop. */
export function SheetBackdrop({ animatedIndex, style, onPress }: SheetBackdropProps) {
  const fade = useAnimatedStyle(() => ({ opacity: interpolate(animatedIndex.get(), [-1, 0], [0, 1], 'clamp') }));
  return (
    <Animated.View style={[style, styles.shade, fade]}>
      <Pressable accessible={false} onPress={useShadePress(onPress)} style={StyleSheet.absoluteFill} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  shade: { backgroundColor: colors.mediumShadow },
});
