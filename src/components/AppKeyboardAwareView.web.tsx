import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';

interface AppKeyboardAwareViewProps {
  enabled?: boolean;
  scrollOffset?: number;
  minY?: number;
  onKeyboardShow?: () => void;
  onKeyboardHide?: () => void;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** The browser moves its pages out of the keyboard's way by itself. */
export const AppKeyboardAwareView = ({ style, children }: AppKeyboardAwareViewProps) => (
  <View style={style}>{children}</View>
);
