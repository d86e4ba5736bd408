import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface DialogViewProps {
  /** Open; a dialog that fades out is not. */
  active: boolean;
  /** The window of a menu or a list box moves the focus by arrow keys; the role itself goes on the rows' parent. */
  role?: 'dialog' | 'alertdialog' | 'menu' | 'listbox';
  /** Names a dialog that shows no title. */
  label?: string;
  /** The keyboard or a screen reader asks to close. */
  onRequestClose?: () => void;
  /** What they do in place of closing: a question about what was typed, say. */
  onLeave?: () => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}
