import { Text, type TextProps } from 'react-native';

/** A text that glides to the place and the size that its style gives it. */
export const MovingText = ({ style, ...props }: TextProps) => <Text {...props} style={[style, motion]} />;

const motion: object = { transitionProperty: 'top, font-size, line-height', transitionDuration: '200ms' };
