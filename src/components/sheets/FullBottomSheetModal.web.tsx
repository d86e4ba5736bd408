import { AppCenterModal } from '../dialogs/AppCenterModal';
import type { FullBottomSheetModalProps } from './fullBottomSheetModalProps';

/** In the browser a centre modal that a click outside closes. */
export function FullBottomSheetModal(props: FullBottomSheetModalProps) {
  const { visible, onRequestClose, onDismiss, headerComponent, modalProps, containerStyle, children } = props;
  return (
    <AppCenterModal
      visible={visible}
      onRequestClose={onRequestClose}
      onLeave={props.onLeave}
      label={props.label}
      onDismiss={onDismiss}
      headerComponent={headerComponent}
      modalProps={modalProps}
      tapToDismiss={props.tapToDismiss ?? true}
      containerStyle={containerStyle}
      scrollProps={props.scrollViewProps}
    >
      {children}
    </AppCenterModal>
  );
}
