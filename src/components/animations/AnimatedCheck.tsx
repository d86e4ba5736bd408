import type { StyleProp, ViewStyle } from 'react-native';
import { AnimationPlayer } from '@/components/motion/AnimationPlayer';
import { iconSize } from '@/components/theme';
import { CheckAnimationBlue, CheckAnimationWhite } from './checkAnimation';

interface AnimatedCheckProps {
  size?: number;
  /** "white" for a white disc; otherwise it is blue. */
  color?: string;
  style?: StyleProp<ViewStyle>;
}

/** Plays once when it is first shown, for something that has just succeeded or been chosen. */
export function AnimatedCheck({ size = iconSize('lg'), color, style }: AnimatedCheckProps) {
  return (
    <AnimationPlayer
      autoPlay
      speed={1.5}
      source={color === 'white' ? CheckAnimationWhite : CheckAnimationBlue}
      style={[{ width: size, height: size }, style]}
    />
  );
}
