import { View } from 'react-native';
import type { AppKeyboardAwareViewProps } from './AppKeyboardAwareView';

/** The browser moves its pages out of the keyboard's way by itself. */
export const AppKeyboardAwareView = ({ style, children }: AppKeyboardAwareViewProps) => (
  <View style={style}>{children}</View>
);
