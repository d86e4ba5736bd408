import LottieView from 'lottie-react-native';
import { useImperativeHandle, useRef } from 'react';
import Animated, { type SharedValue, useAnimatedProps } from 'react-native-reanimated';
import type { AnimationPlayerProps } from './animationPlayerProps';

/** Plays Lottie data. */
export function AnimationPlayer({ ref, loop = false, progress, ...props }: AnimationPlayerProps) {
  const view = useRef<LottieView>(null);
  useImperativeHandle(ref, () => ({ play: () => view.current?.play(), reset: () => view.current?.reset() }), []);
  if (typeof progress === 'object') return <DrivenPlayer loop={loop} progress={progress} {...props} />;
  return <LottieView ref={view} loop={loop} progress={progress} {...props} />;
}

const AnimatedLottieView = Animated.createAnimatedComponent(LottieView);

type DrivenPlayerProps = Omit<AnimationPlayerProps, 'ref' | 'progress'> & { progress: SharedValue<number> };

function DrivenPlayer({ progress, ...props }: DrivenPlayerProps) {
  const animatedProps = useAnimatedProps(() => ({ progress: progress.get() }));
  return <AnimatedLottieView animatedProps={animatedProps} {...props} />;
}
