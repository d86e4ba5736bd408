import type { AnimationObject } from 'lottie-react-native';
import type { Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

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
  /** From 0 to 1: shows that moment instead of playing. */
  progress?: number;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<AnimationHandle>;
}
