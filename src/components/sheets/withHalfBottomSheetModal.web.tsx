import type { ComponentType } from 'react';
import { AppCenterModal } from '../dialogs/AppCenterModal';

interface HalfSheetProps {
  visible: boolean;
  onRequestClose?: () => void;
}

/** In the browser the card is a centre modal as tall as its content. */
export function withHalfBottomSheetModal<Props extends object>(Component: ComponentType<Props>) {
  return function WithHalfBottomSheetModal(props: Props & HalfSheetProps) {
    return (
      <AppCenterModal visible={props.visible} onRequestClose={props.onRequestClose} tapToDismiss>
        <Component {...props} />
      </AppCenterModal>
    );
  };
}
