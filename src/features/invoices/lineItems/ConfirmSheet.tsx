import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ConfirmCancelButtons } from '@/components/dialogs/dialogButtons';
import type { DialogFrame } from '@/components/dialogs/withFreshStart';
import { SheetView } from '@/components/sheets/sheetViews';
import { TitledSheet } from '@/components/sheets/TitledSheet';
import { HORIZONTAL_PADDING, spacing } from '@/components/theme';

interface ConfirmSheetProps extends DialogFrame {
  title: string;
  HeaderRight?: ReactNode;
  confirmDisabled?: boolean;
  loading?: boolean;
  onConfirm: () => void;
  children: ReactNode;
}

/** A short form over Cancel and Confirm. */
export function ConfirmSheet({ confirmDisabled, loading, onConfirm, children, ...sheet }: ConfirmSheetProps) {
  const { bottom } = useSafeAreaInsets();
  return (
    <TitledSheet {...sheet} keyboardBehavior="interactive" keyboardBlurBehavior="restore">
      <SheetView style={[styles.form, { paddingBottom: bottom + spacing('lg') }]}>
        {children}
        <ConfirmCancelButtons
          confirmDisabled={confirmDisabled}
          loading={loading}
          // A sheet that is fading out must not add its lines again.
          onConfirm={() => sheet.visible && onConfirm()}
          onCancel={sheet.onRequestClose}
        />
      </SheetView>
    </TitledSheet>
  );
}

const styles = StyleSheet.create({
  form: { gap: spacing('md'), paddingTop: spacing('sm'), paddingHorizontal: HORIZONTAL_PADDING },
});
