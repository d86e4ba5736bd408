import type { ComponentType } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { t } from '@/i18n';
import { BottomSheetCloseButton } from './BottomSheetCloseButton';
import { SheetModal } from './SheetModal';
import { AppTheme, spacing } from '../theme';

interface HalfSheetProps {
  visible: boolean;
  onRequestClose?: () => void;
}

/** A component that shows the given one on a card over the screen; a tap beside the card closes it. */
export function withHalfBottomSheetModal<Props extends object>(Component: ComponentType<Props>) {
  return function WithHalfBottomSheetModal(props: Props & HalfSheetProps) {
    const { visible, onRequestClose } = props;
    const { top, bottom } = useSafeAreaInsets();
    const inset = { paddingTop: top + spacing('lg'), paddingBottom: bottom + spacing('lg') };
    return (
      <SheetModal
        visible={visible}
        onRequestClose={onRequestClose}
        enablePanDownToClose={false}
        backgroundStyle={styles.invisible}
      >
        <Pressable accessible={false} onPress={onRequestClose} style={StyleSheet.absoluteFill} />
        <View pointerEvents="box-none" style={[styles.column, inset]}>
          <View style={[AppTheme.innerModal, styles.card]}>
            <Component {...props} />
          </View>
          <BottomSheetCloseButton title={t('common:close')} onPress={onRequestClose} />
        </View>
      </SheetModal>
    );
  };
}

const styles = StyleSheet.create({
  invisible: { backgroundColor: 'transparent' },
  column: { flex: 1, alignItems: 'center', justifyContent: 'flex-end', padding: spacing('lg') },
  card: { flex: 1, width: '100%' },
});
