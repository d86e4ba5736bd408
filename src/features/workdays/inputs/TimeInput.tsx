import { type Ref, useState } from 'react';
import { Pressable, StyleSheet, type TextInput } from 'react-native';
import { useCombinedRefs } from '@/components/hooks/useCombinedRefs';
import { NumericTextInput } from '@/components/inputs/NumericTextInput';
import type { TextInputProps } from '@/components/inputs/TextInput';
import { Text } from '@/components/text/Text';
import { AppTheme, BORDER_RADIUS, colors, spacing } from '@/components/theme';
import { surface } from '@/components/theme/surface';

interface TimeInputProps extends Pick<
  TextInputProps,
  'value' | 'placeholder' | 'onChangeText' | 'onFocus' | 'onBlur' | 'onKeyPress' | 'onSubmitEditing'
> {
  subTitle: string;
  innerRef?: Ref<TextInput>;
}

/** The large box for hours or minutes. */
export function TimeInput({ subTitle, innerRef, ...input }: TimeInputProps) {
  const field = useCombinedRefs(innerRef);
  const [focused, setFocused] = useState(false);
  return (
    <Pressable
      accessible={false}
      tabIndex={-1}
      onPress={() => field.current?.focus()}
      style={[styles.box, focused && styles.focused]}
    >
      <NumericTextInput
        {...surface({ focus: 'none' })}
        {...input}
        onFocus={(event) => {
          setFocused(true);
          input.onFocus?.(event);
        }}
        onBlur={(event) => {
          setFocused(false);
          input.onBlur?.(event);
        }}
        ref={field}
        accessibilityLabel={subTitle}
        // As in "10.25".
        maxLength={5}
        autoCapitalize="none"
        autoCorrect={false}
        style={[AppTheme.titleJumbo, styles.field]}
      />
      <Text aria-hidden style={[AppTheme.textMeta, AppTheme.centerText]}>
        {subTitle}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  box: {
    flex: 1,
    padding: spacing('md'),
    borderWidth: 1,
    borderColor: colors.lightGreyUnderlay,
    borderRadius: BORDER_RADIUS,
  },
  focused: { borderColor: colors.highlight, boxShadow: `0 0 0 1px ${colors.highlight}` },
  field: { width: '100%', padding: 0, textAlign: 'center' },
});
