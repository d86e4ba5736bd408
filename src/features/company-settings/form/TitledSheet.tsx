import type { ReactNode } from 'react';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { SheetModal } from '@/components/sheets/SheetModal';

interface TitledSheetProps {
  visible: boolean;
  title: string;
  /** Without it the sheet stays until its owner hides it. */
  onRequestClose?: () => void;
  children: ReactNode;
}

/** A sheet as tall as its content. */
export const TitledSheet = ({ title, onRequestClose, ...sheet }: TitledSheetProps) => (
  <SheetModal
    {...sheet}
    enableDynamicSizing
    snapPoints={undefined}
    onRequestClose={onRequestClose}
    tapToDismiss={Boolean(onRequestClose)}
    enablePanDownToClose={Boolean(onRequestClose)}
    headerComponent={() => <ModalTitleHeader isSnapping title={title} onRequestClose={onRequestClose} />}
  />
);
