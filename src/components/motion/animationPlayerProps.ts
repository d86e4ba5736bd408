import type { AnimationObject } from 'lottie-react-native';
import type { Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';

export interface AnimationHandle {
  /** Runs the animation from its start. */
  play: () => void;
  /** Back to the first frame, at rest. */
  reset: () => void;
}

export interface AnimationPlayerProps {
  source: AnimationObject;
  autoPlay?: boolean;
  loop?: boolean;
  speed?: number;
  /** From 0 to 1: shows that moment instead of playing, and follows an animated value. */
  progress?: number | SharedValue<number>;
  /** Fitted whole into its box unless it shall cover it. */
  resizeMode?: 'contain' | 'cover';
  style?: StyleProp<ViewStyle>;
  ref?: Ref<AnimationHandle>;
}
