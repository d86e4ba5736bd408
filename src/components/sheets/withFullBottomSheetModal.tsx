import type { ComponentType } from 'react';
import { FullBottomSheetModal } from './FullBottomSheetModal';
import type { FullBottomSheetModalProps } from './fullBottomSheetModalProps';

type SheetProps = Omit<FullBottomSheetModalProps, 'children'>;

/** A component that shows the given one in a full sheet; both receive all properties. */
export function withFullBottomSheetModal<Props extends object>(Component: ComponentType<Props>) {
  return function WithFullBottomSheetModal(props: Props & SheetProps) {
    return (
      <FullBottomSheetModal {...props}>
        <Component {...props} />
      </FullBottomSheetModal>
    );
  };
}

/**
 * The same by the name of its form on phones.
 * @public
 * @alias
 */
export const withMobileFullBottomSheetModal = withFullBottomSheetModal;
