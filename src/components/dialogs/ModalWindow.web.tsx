import { createPortal } from 'react-dom';
import { View } from 'react-native';
import { DialogView } from './DialogView';
import type { DialogViewProps } from './dialogViewProps';

/** A layer over the whole page. It is open for as long as it is drawn; of equal levels the latest lies on top. */
export function ModalWindow({ style, ...dialog }: DialogViewProps) {
  return createPortal(
    <View {...keepsClicks} pointerEvents="box-none" style={style}>
      <DialogView {...dialog} style={fill} />
    </View>,
    document.body,
  );
}

/** They would rise to what the dialog was opened from: a row, for instance, would take them for its own. */
const keepsClicks: object = { onClick: (event: { stopPropagation: () => void }) => event.stopPropagation() };
const fill = { flex: 1 };
