import { View } from 'react-native';
import { footerStyles, type KeyboardAwareFooterProps } from './keyboardAwareFooterProps';

/** A bar for a screen's main button. Only iOS needs help to keep it above the keyboard. */
export const KeyboardAwareFooter = ({ children, style, containerStyle }: KeyboardAwareFooterProps) => (
  <View style={[footerStyles.container, containerStyle]}>
    <View style={[footerStyles.bar, style]}>{children}</View>
  </View>
);
