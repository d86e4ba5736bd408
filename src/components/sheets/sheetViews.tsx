import { BottomSheetScrollView, BottomSheetTextInput } from '@gorhom/bottom-sheet';
import { type ComponentProps, use, useImperativeHandle, useState } from 'react';
import type { TextInput } from 'react-native';
import { SavingContext } from '../inputs/savingContext';
import type { TextInputProps } from '../inputs/TextInput';
import { scrollDefaults } from '../scrolling/ScrollView';
import { AppTheme, colors, MAX_FONT_SCALE } from '../theme';

/** What scrolls hands a drag at its top over to the sheet. */
export {
  BottomSheetFlatList as SheetFlatList,
  /** Tells the sheet its height, for sheets as tall as their content. */
  BottomSheetView as SheetView,
} from '@gorhom/bottom-sheet';

export const SheetScrollView = (props: ComponentProps<typeof BottomSheetScrollView>) => (
  <BottomSheetScrollView {...scrollDefaults} {...props} />
);

/** A text field whose sheet follows the keyboard. */
export function SheetTextInput({ style, ref, ...props }: TextInputProps) {
  const isSaving = use(SavingContext);
  // The library's type of the ref is narrower than that of a plain field.
  const [input, setInput] = useState<TextInput | null>();
  useImperativeHandle<TextInput | null, TextInput | null>(ref, () => input ?? null, [input]);
  return (
    <BottomSheetTextInput
      maxFontSizeMultiplier={MAX_FONT_SCALE}
      placeholderTextColor={colors.empty}
      {...props}
      {...(isSaving && { readOnly: true })}
      ref={setInput}
      style={[AppTheme.textMedium, style]}
    />
  );
}
