import { useEffect, useRef, useState } from 'react';
import {
  AppState,
  type ColorValue,
  Platform,
  Pressable,
  type StyleProp,
  StyleSheet,
  type TextInput as NativeTextInput,
  View,
  type ViewStyle,
} from 'react-native';
import { useUpdatedRef } from '@/components/hooks/hooks';
import { surface } from '@/components/theme/surface';
import { Text } from '@/components/text/Text';
import { TextInput } from '@/components/inputs/TextInput';
import { AppTheme, BORDER_RADIUS, colors } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';

interface PinInputProps {
  length?: number;
  onChangeText: (text: string) => void;
  /** Called as soon as the last digit is there. */
  onSubmitEditing: (text: string) => void;
  accessibilityLabel?: string;
  /** The boxes'. */
  inputStyle?: StyleProp<ViewStyle>;
  textColor?: ColorValue;
}

const isAndroid = Platform.OS === 'android';

/** A box for each digit. One field behind them takes the typing. */
export function PinInput(props: PinInputProps) {
  const {
    length = 6,
    onChangeText,
    onSubmitEditing,
    accessibilityLabel,
    inputStyle,
    textColor = colors.highlight,
  } = props;
  const [text, setText] = useState('');
  const [focused, setFocused] = useState(false);
  const field = useKeyboardFocus();
  const submit = useUpdatedRef(onSubmitEditing);
  const side = Math.min((useDimensions().width - 20 - length * 2 * GAP) / length, MAX_SIDE);

  const change = (next: string) => {
    setText(next);
    onChangeText(next);
  };
  const type = (typed: string) => {
    const next = readDigits(typed).slice(0, length);
    change(next);
    if (next.length === length && next !== text) setTimeout(() => submit.current(next));
  };
  const pressBox = (position: number) => {
    if (position < text.length) change(text.slice(0, position));
    // Android brings the keyboard back only to a field that takes the focus anew.
    if (isAndroid && text === '') field.current?.blur();
    field.current?.focus();
  };
  return (
    <View style={styles.row}>
      <TextInput
        {...surface({ focus: 'none' })}
        ref={field}
        value={text}
        onChangeText={type}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        accessibilityLabel={accessibilityLabel}
        keyboardType="number-pad"
        autoComplete="off"
        caretHidden
        style={styles.field}
      />
      {Array.from({ length }, (_, position) => (
        <Pressable
          key={position}
          aria-hidden
          tabIndex={-1}
          onPress={() => pressBox(position)}
          style={[
            styles.box,
            { width: side, height: side },
            inputStyle,
            position < text.length && { borderColor: textColor },
          ]}
        >
          {position < text.length ? (
            <Text allowFontScaling={false} selectable={false} style={[AppTheme.titleJumbo, { color: textColor }]}>
              {text[position]}
            </Text>
          ) : (
            focused && position === text.length && <View style={[styles.dot, { backgroundColor: textColor }]} />
          )}
        </Pressable>
      ))}
    </View>
  );
}

/** Whatever stands around the digits of a pasted PIN is dropped; Arabic and Persian ones become Latin. */
const readDigits = (typed: string): string =>
  typed.replace(/[٠-٩۰-۹]/g, (digit) => String(digit.charCodeAt(0) & 0xf)).replace(/\D/g, '');

const ANDROID_FOCUS_DELAY = 500;

/** Opens the keyboard with the screen, and on Android again when the app comes back. */
function useKeyboardFocus() {
  const field = useRef<NativeTextInput>(null);
  useEffect(() => {
    if (!isAndroid) {
      field.current?.focus();
      return undefined;
    }
    const timer = setTimeout(() => field.current?.focus(), ANDROID_FOCUS_DELAY);
    let last = AppState.currentState;
    const states = AppState.addEventListener('change', (next) => {
      const hasReturned = next === 'active' && last !== 'active';
      last = next;
      if (!hasReturned) return;
      field.current?.blur();
      requestAnimationFrame(() => field.current?.focus());
    });
    return () => {
      clearTimeout(timer);
      states.remove();
    };
  }, []);
  return field;
}

const GAP = 7;
const MAX_SIDE = 70;

const styles = StyleSheet.create({
  // Digits run from left to right in every language.
  row: { direction: 'ltr', flexDirection: 'row', justifyContent: 'center' },
  field: { position: 'absolute', alignSelf: 'center', width: 4, height: 4, padding: 0, opacity: 0 },
  box: {
    flexShrink: 0,
    alignItems: 'center',
    justifyContent: 'center',
    marginHorizontal: GAP,
    borderWidth: 1,
    borderColor: colors.lightGreyBorder,
    borderRadius: BORDER_RADIUS,
    backgroundColor: colors.white,
  },
  dot: { width: 10, height: 10, borderRadius: 5 },
});
