/*
 * Wraps the Lottie view and gives the caller's ref two commands, play and reset, in place of the
 * view itself.
 */
import LottieView from 'lottie-react-native';
import { useImperativeHandle, useRef } from 'react';
import type { AnimationPlayerProps } from './animationPlayerProps';

/** Plays Lottie data, fitted whole into its box. */
export function AnimationPlayer({ ref, loop = false, ...props }: AnimationPlayerProps) {
  const view = useRef<LottieView>(null);
  // Without a mounted view both do nothing.
  useImperativeHandle(ref, () => ({ play: () => view.current?.play(), reset: () => view.current?.reset() }), []);
  return <LottieView ref={view} loop={loop} resizeMode="contain" {...props} />;
}
