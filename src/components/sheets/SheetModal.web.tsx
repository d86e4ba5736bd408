import { AppCenterModal } from '../dialogs/AppCenterModal';
import type { SheetModalProps } from './sheetModalProps';

/** The browser shows what phones have in a sheet in a centre modal. */
export function SheetModal(props: SheetModalProps) {
  const { visible, onRequestClose, onDismiss, headerComponent, tapToDismiss, containerStyle, children } = props;
  return (
    <AppCenterModal
      visible={visible}
      onRequestClose={onRequestClose}
      label={props.label}
      onDismiss={onDismiss}
      headerComponent={headerComponent}
      tapToDismiss={tapToDismiss}
      containerStyle={containerStyle}
    >
      {children}
    </AppCenterModal>
  );
}
