import { useEffect } from 'react';
import { LayoutAnimation } from 'react-native';
import {
  Easing,
  type EasingFunction,
  type EasingFunctionFactory,
  type SharedValue,
  useAnimatedStyle,
  useDerivedValue,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';

const DEFAULT_DURATION = 200;

interface Timing {
  duration?: number;
  easing?: EasingFunction | EasingFunctionFactory;
}

/** Animates the next change of the layout. */
export function defaultLayoutAnimation(): void {
  LayoutAnimation.configureNext(LayoutAnimation.create(DEFAULT_DURATION, 'easeInEaseOut', 'opacity'));
}

/** Moves to 1 when the flag is set and to 0 when it is not. */
export function useTimingTransition(flag: boolean, { duration = DEFAULT_DURATION, easing = easeOut }: Timing = {}) {
  const target = flag ? 1 : 0;
  const value = useSharedValue(target);
  useEffect(() => {
    value.set(withTiming(target, { duration, easing }));
    // A new easing or duration alone must not start the way again.
    // oxlint-disable-next-line react-hooks/exhaustive-deps
  }, [target, value]);
  return value;
}

const easeOut = Easing.out(Easing.quad);

/** Runs from 0 to 1 once, when the component is first shown. */
export function useFadeInAnimation(duration = 250): SharedValue<number> {
  const value = useSharedValue(0);
  useEffect(() => {
    value.set(withTiming(1, { duration }));
    // It never runs again.
    // oxlint-disable-next-line react-hooks/exhaustive-deps
  }, []);
  return value;
}

/** Fades a view in once the flag is set. */
export function useOpacityAnimatedStyle(flag: boolean) {
  const opacity = useTimingTransition(flag);
  return useAnimatedStyle(() => ({ opacity: opacity.get() }));
}

/** 1 where the value is 0 and 0 where it is 1. */
export const useInverseSharedValue = (value: SharedValue<number>) => useDerivedValue(() => 1 - value.get());
