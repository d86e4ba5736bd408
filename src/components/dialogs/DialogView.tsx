import { View } from 'react-native';
import type { DialogViewProps } from './dialogViewProps';
import { useEndOfDoubleTap } from './doubleTaps';
import { useLayer } from '../hooks/layers';

/** The outermost view of a dialog: screen readers stay inside while it is open. */
export function DialogView({ active, onRequestClose, onLeave, style, children }: DialogViewProps) {
  useLayer(active, onLeave);
  useEndOfDoubleTap(active);
  return (
    <View
      accessibilityViewIsModal={active}
      onAccessibilityEscape={onLeave ?? onRequestClose}
      pointerEvents={active ? 'box-none' : 'none'}
      style={style}
    >
      {children}
    </View>
  );
}
