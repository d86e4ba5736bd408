import { View } from 'react-native';
import type { DialogViewProps } from './dialogViewProps';

/** The outermost view of a dialog: screen readers stay inside while it is open. */
export function DialogView({ active, onRequestClose, style, children }: DialogViewProps) {
  return (
    <View
      accessibilityViewIsModal={active}
      onAccessibilityEscape={onRequestClose}
      pointerEvents={active ? 'box-none' : 'none'}
      style={style}
    >
      {children}
    </View>
  );
}
