import { useEffect, useState } from 'react';
import { Keyboard, KeyboardAvoidingView, LayoutAnimation, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { footerStyles, type KeyboardAwareFooterProps } from './keyboardAwareFooterProps';

const HIDE_DELAY = 300;

/** A bar for a screen's main button that rides above the keyboard. */
export function KeyboardAwareFooter({ children, style, containerStyle }: KeyboardAwareFooterProps) {
  const { bottom } = useSafeAreaInsets();
  const keyboardVisible = useKeyboardVisible();
  return (
    <KeyboardAvoidingView
      behavior="position"
      contentContainerStyle={[footerStyles.container, { paddingBottom: keyboardVisible ? 0 : bottom }, containerStyle]}
    >
      <View style={[footerStyles.bar, style]}>{children}</View>
    </KeyboardAvoidingView>
  );
}

function useKeyboardVisible(): boolean {
  const [visible, setVisible] = useState(false);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    const change = (next: boolean) => {
      LayoutAnimation.configureNext(LayoutAnimation.Presets.easeInEaseOut);
      setVisible(next);
    };
    const show = Keyboard.addListener('keyboardDidShow', () => change(true));
    const hide = Keyboard.addListener('keyboardWillHide', () => {
      timer = setTimeout(() => change(false), HIDE_DELAY);
    });
    return () => {
      show.remove();
      hide.remove();
      clearTimeout(timer);
    };
  }, []);
  return visible;
}
