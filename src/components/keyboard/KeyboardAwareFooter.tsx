import { View } from 'react-native';
import { KeyboardStickyView } from 'react-native-keyboard-controller';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { footerStyles, type KeyboardAwareFooterProps } from './keyboardAwareFooterProps';

/** A bar for a screen's main button that rides on the keyboard. */
export function KeyboardAwareFooter({ children, style, containerStyle }: KeyboardAwareFooterProps) {
  const { bottom } = useSafeAreaInsets();
  return (
    // The room for the window's edge stays behind the keyboard.
    <KeyboardStickyView
      offset={{ opened: bottom }}
      style={[footerStyles.container, { paddingBottom: bottom }, containerStyle]}
    >
      <View style={[footerStyles.bar, style]}>{children}</View>
    </KeyboardStickyView>
  );
}
