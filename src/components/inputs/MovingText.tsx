import type { TextProps } from 'react-native';
import Animated from 'react-native-reanimated';

/** A text that glides to the place and the size that its style gives it. */
export const MovingText = ({ style, ...props }: TextProps) => (
  <Animated.Text
    {...props}
    style={[style, { transitionProperty: ['top', 'fontSize', 'lineHeight'], transitionDuration: 200 }]}
  />
);
