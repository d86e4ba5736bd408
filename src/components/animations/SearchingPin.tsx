import type { StyleProp, ViewStyle } from 'react-native';
import { AnimationPlayer } from '../motion/AnimationPlayer';
import { LocationAnimation } from './locationAnimation';

/** The mark as a pin that looks for its place. */
export const SearchingPin = ({ style }: { style?: StyleProp<ViewStyle> }) => (
  <AnimationPlayer autoPlay loop source={LocationAnimation} style={style} />
);
