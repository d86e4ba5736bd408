import { type ColorValue, Platform, Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';

/** Covers its parent with a colour that fades. Takes no touches. */
export function HeaderOverlay({ opacity, color }: { opacity: SharedValue<number>; color: ColorValue }) {
  const fade = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return <Animated.View pointerEvents="none" style={[StyleSheet.absoluteFill, { backgroundColor: color }, fade]} />;
}

interface SwipeTapViewProps {
  /** Called again at every further movement. */
  onSwipeUp?: () => void;
  onSwipeDown?: () => void;
  onTap?: () => void;
  style?: StyleProp<ViewStyle>;
}

export const SWIPE_DISTANCE = 20;

/** An invisible surface that reports taps and, on phones, swipes up and down. */
export function SwipeTapView({ onSwipeUp, onSwipeDown, onTap, style }: SwipeTapViewProps) {
  const view = <Pressable accessible={false} tabIndex={-1} onPress={onTap} style={[styles.surface, style]} />;
  if (Platform.OS === 'web') return view;
  const pan = Gesture.Pan()
    .runOnJS(true)
    .activeOffsetY([-4, 4])
    .onUpdate(({ translationY }) => {
      if (translationY > SWIPE_DISTANCE) onSwipeDown?.();
      if (translationY < -SWIPE_DISTANCE) onSwipeUp?.();
    });
  return <GestureDetector gesture={pan}>{view}</GestureDetector>;
}

const styles = StyleSheet.create({ surface: { cursor: 'auto' } });
