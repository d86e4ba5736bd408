import type { BottomSheetModalProps } from '@gorhom/bottom-sheet';
import type { ReactNode } from 'react';

export interface SheetModalProps extends Partial<Omit<BottomSheetModalProps, 'children'>> {
  visible: boolean;
  /** Called each time the sheet closes, whatever closed it; the owner then clears `visible`. */
  onRequestClose?: () => void;
  /** What the back button, a key or a press beside the sheet do in place of closing it. */
  onLeave?: () => void;
  /** Drawn at the top; the sheet can be dragged by it. */
  headerComponent?: () => ReactNode;
  /** Names a sheet without a title bar in the browser. */
  label?: string;
  /** A tap beside the sheet closes it: by default on phones only. */
  tapToDismiss?: boolean;
  /** Two stops instead of the whole height. */
  isSnapping?: boolean;
  children?: ReactNode;
}
