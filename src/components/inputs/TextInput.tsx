import { type Ref, use } from 'react';
import { Platform, TextInput as NativeTextInput, type TextInputProps as NativeTextInputProps } from 'react-native';
import { AppTheme, colors, MAX_FONT_SCALE } from '../theme';
import { EntryContext } from './entryContext';
import { SavingContext } from './savingContext';

const selectionColor = Platform.select({ ios: colors.highlight, android: colors.highlightSecondary });

export interface TextInputProps extends NativeTextInputProps {
  ref?: Ref<NativeTextInput>;
}

/** What every field for an e-mail address asks of the keyboard. */
export const emailInput = {
  keyboardType: 'email-address',
  autoCapitalize: 'none',
  autoCorrect: false,
  autoComplete: 'email',
} as const;

/** The plain text field that every field of the app is made of. */
export function TextInput({ style, ...props }: TextInputProps) {
  const isSaving = use(SavingContext);
  const enter = use(EntryContext);
  return (
    <NativeTextInput
      maxFontSizeMultiplier={MAX_FONT_SCALE}
      placeholderTextColor={colors.empty}
      selectionColor={selectionColor}
      {...props}
      onChangeText={(text) => {
        enter();
        props.onChangeText?.(text);
      }}
      {...(isSaving && { readOnly: true })}
      style={[AppTheme.textMedium, style]}
    />
  );
}
