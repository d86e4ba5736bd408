import { AnimationPlayer } from '@/components/AnimationPlayer';
import type { AnimationPlayerProps } from '@/components/animationPlayerProps';
import { ListLoadingAnimation } from './listLoadingAnimation';

/** The animation of a list that loads. */
export const LottieIcon = (props: Omit<AnimationPlayerProps, 'source'>) => (
  <AnimationPlayer source={ListLoadingAnimation} {...props} />
);
