import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { footerStyles, type KeyboardAwareFooterProps } from './keyboardAwareFooterProps';

/** The browser keeps it above the keyboard by itself. */
export const KeyboardAwareFooter = ({ children, style, containerStyle }: KeyboardAwareFooterProps) => (
  <View style={[footerStyles.container, { paddingBottom: useSafeAreaInsets().bottom }, containerStyle]}>
    <View style={[footerStyles.bar, style]}>{children}</View>
  </View>
);
