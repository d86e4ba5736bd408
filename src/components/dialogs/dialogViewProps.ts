import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface DialogViewProps {
  /** Open; a dialog that fades out is not. */
  active: boolean;
  role?: 'dialog' | 'alertdialog' | 'menu' | 'listbox';
  /** The keyboard or a screen reader asks to close. */
  onRequestClose?: () => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}
