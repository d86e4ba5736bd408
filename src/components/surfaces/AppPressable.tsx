import { useEffect, useRef } from 'react';
import { type GestureResponderEvent, Pressable } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { type AppPressableProps, underlay } from './appPressableProps';
import { colors } from '../theme';

const PRESS_IN = 120;

/** A row with a long press. Its underlay lights up while the long press builds. */
export function AppPressable(props: AppPressableProps) {
  const { onPress, onLongPress, longPressDelay = 250, children, ...surface } = props;
  const { underlayColor = colors.highlightFaded, underlayOpacity = 1, ...rest } = surface;
  const progress = useSharedValue(0);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const wasLong = useRef(false);
  useEffect(() => () => clearTimeout(timer.current), []);

  const pressIn = (event: GestureResponderEvent) => {
    progress.set(withTiming(1, { duration: PRESS_IN }));
    wasLong.current = false;
    clearTimeout(timer.current);
    timer.current = setTimeout(() => {
      wasLong.current = true;
      onLongPress?.(event);
    }, longPressDelay);
  };
  const pressOut = () => {
    progress.set(withTiming(0));
    clearTimeout(timer.current);
  };
  const press = (event: GestureResponderEvent) => {
    if (!wasLong.current) onPress?.(event);
  };

  const opacity = useAnimatedStyle(() => ({ opacity: progress.get() * underlayOpacity }));
  return (
    <Pressable {...rest} onPress={press} onPressIn={onLongPress && pressIn} onPressOut={onLongPress && pressOut}>
      <Animated.View pointerEvents="none" style={[underlay, { backgroundColor: underlayColor }, opacity]} />
      {children}
    </Pressable>
  );
}
