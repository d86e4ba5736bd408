import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { FullBottomSheetModal } from '@/components/sheets/FullBottomSheetModal';
import { HORIZONTAL_PADDING, spacing } from '@/components/theme';

export interface SheetProps {
  visible: boolean;
  onRequestClose: () => void;
}

/** The frame of an editor that ends with its own buttons. A stray drag cannot close it. */
export function EditorSheet({ title, children, ...sheet }: SheetProps & { title: string; children: ReactNode }) {
  const { bottom } = useSafeAreaInsets();
  const header = () => <ModalTitleHeader title={title} onRequestClose={sheet.onRequestClose} />;
  return (
    <FullBottomSheetModal {...sheet} modalProps={undraggable} headerComponent={header}>
      <View style={[styles.form, { paddingBottom: bottom + spacing('lg') }]}>{children}</View>
    </FullBottomSheetModal>
  );
}

const undraggable = { enablePanDownToClose: false };

const styles = StyleSheet.create({ form: { paddingHorizontal: HORIZONTAL_PADDING, paddingTop: spacing('sm') } });
