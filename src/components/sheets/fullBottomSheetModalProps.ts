import type { KeyboardAwareScrollViewProps } from 'react-native-keyboard-controller';
import type { SheetModalProps } from './sheetModalProps';

export interface FullBottomSheetModalProps extends SheetModalProps {
  /** Settings of the sheet that the properties beside it replace. */
  modalProps?: Partial<SheetModalProps>;
  scrollViewProps?: KeyboardAwareScrollViewProps;
  keyboardScrollProps?: KeyboardAwareScrollViewProps;
  /** Off, a focused field stays where it is when the keyboard covers it. */
  keyboardScrollViewEnabled?: boolean;
  /** iOS: leaves the status bar alone. */
  disableStatusBarChange?: boolean;
  /** iOS: no veil under the status bar. */
  disableStatusOverlay?: boolean;
}
