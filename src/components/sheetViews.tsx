import { BottomSheetTextInput } from '@gorhom/bottom-sheet';
import type { ComponentProps } from 'react';
import { AppTheme, colors, MAX_FONT_SCALE } from './theme';

/** What scrolls hands a drag at its top over to the sheet. */
export {
  BottomSheetFlatList as SheetFlatList,
  BottomSheetScrollView as SheetScrollView,
  /** Tells the sheet its height, for sheets as tall as their content. */
  BottomSheetView as SheetView,
} from '@gorhom/bottom-sheet';

/** A text field whose sheet follows the keyboard. */
export function SheetTextInput({ style, ...props }: ComponentProps<typeof BottomSheetTextInput>) {
  return (
    <BottomSheetTextInput
      maxFontSizeMultiplier={MAX_FONT_SCALE}
      placeholderTextColor={colors.empty}
      {...props}
      style={[AppTheme.textMedium, style]}
    />
  );
}
