import { AnimationPlayer } from '@/components/motion/AnimationPlayer';
import type { AnimationPlayerProps } from '@/components/motion/animationPlayerProps';
import { ListLoadingAnimation } from './listLoadingAnimation';

/** The animation of a list that loads: over and over, since nobody knows for how long. */
export const LottieIcon = (props: Omit<AnimationPlayerProps, 'source'>) => (
  <AnimationPlayer loop source={ListLoadingAnimation} {...props} />
);
