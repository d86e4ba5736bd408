import type { ReactNode } from 'react';
import { ModalTitleHeader } from '../dialogs/ModalTitleHeader';
import { SheetModal } from './SheetModal';
import type { SheetModalProps } from './sheetModalProps';

interface TitledSheetProps extends SheetModalProps {
  title: string;
  HeaderRight?: ReactNode;
}

/** A sheet as tall as its content. Without `onRequestClose` it stays until its owner hides it. */
export const TitledSheet = ({ title, HeaderRight, ...sheet }: TitledSheetProps) => (
  <SheetModal
    {...sheet}
    enableDynamicSizing
    snapPoints={undefined}
    tapToDismiss={Boolean(sheet.onRequestClose)}
    enablePanDownToClose={Boolean(sheet.onRequestClose)}
    headerComponent={() => (
      <ModalTitleHeader isSnapping title={title} HeaderRight={HeaderRight} onRequestClose={sheet.onRequestClose} />
    )}
  />
);
