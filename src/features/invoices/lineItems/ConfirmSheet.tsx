import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ConfirmCancelButtons } from '@/components/dialogs/dialogButtons';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import type { DialogFrame } from '@/components/dialogs/withFreshStart';
import { SheetModal } from '@/components/sheets/SheetModal';
import { SheetView } from '@/components/sheets/sheetViews';
import { HORIZONTAL_PADDING, spacing } from '@/components/theme';

interface ConfirmSheetProps extends DialogFrame {
  title: string;
  HeaderRight?: ReactNode;
  confirmDisabled?: boolean;
  loading?: boolean;
  onConfirm: () => void;
  children: ReactNode;
}

/** A short form over Cancel and Confirm, as tall as its content. */
export function ConfirmSheet({ visible, onRequestClose, title, HeaderRight, children, ...buttons }: ConfirmSheetProps) {
  const { bottom } = useSafeAreaInsets();
  return (
    <SheetModal
      tapToDismiss
      enableDynamicSizing
      snapPoints={undefined}
      keyboardBehavior="interactive"
      keyboardBlurBehavior="restore"
      visible={visible}
      onRequestClose={onRequestClose}
      headerComponent={() => (
        <ModalTitleHeader isSnapping title={title} HeaderRight={HeaderRight} onRequestClose={onRequestClose} />
      )}
    >
      <SheetView style={[styles.form, { paddingBottom: bottom + spacing('lg') }]}>
        {children}
        {/* A sheet that is fading out must not add its lines again. */}
        <ConfirmCancelButtons {...buttons} onConfirm={() => visible && buttons.onConfirm()} onCancel={onRequestClose} />
      </SheetView>
    </SheetModal>
  );
}

const styles = StyleSheet.create({
  form: { gap: spacing('md'), paddingTop: spacing('sm'), paddingHorizontal: HORIZONTAL_PADDING },
});
