import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue, withDelay, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

export interface SwipeDownProps {
  enabled: boolean;
  onSwipe?: () => void;
  children: ReactNode;
}

const DISTANCE = 100;
const VELOCITY = 800;
/** Lets what the swipe closes fade out where it was let go. */
const RETURN_DELAY = 300;

/** Content that fills its parent, follows the finger down and reports a swipe that went far or fast enough. */
export function SwipeDown({ enabled, onSwipe, children }: SwipeDownProps) {
  const offset = useSharedValue(0);
  const offsetStyle = useAnimatedStyle(() => ({ transform: [{ translateY: offset.get() }] }));
  if (!enabled) {
    return (
      <View pointerEvents="box-none" style={StyleSheet.absoluteFill}>
        {children}
      </View>
    );
  }

  const swiped = () => onSwipe?.();
  const pan = Gesture.Pan()
    .activeOffsetY(10)
    .failOffsetX([-10, 10])
    .onUpdate(({ translationY }) => offset.set(Math.max(0, translationY)))
    .onEnd(({ translationY, velocityY }) => {
      const completed = translationY > DISTANCE || (translationY > 0 && velocityY > VELOCITY);
      if (completed) scheduleOnRN(swiped);
      offset.set(withDelay(completed ? RETURN_DELAY : 0, withTiming(0, { duration: 200 })));
    });
  return (
    <GestureDetector gesture={pan}>
      <Animated.View pointerEvents="box-none" style={[StyleSheet.absoluteFill, offsetStyle]}>
        {children}
      </Animated.View>
    </GestureDetector>
  );
}
