import { BottomSheetScrollView, BottomSheetTextInput } from '@gorhom/bottom-sheet';
import type { ComponentProps } from 'react';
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
