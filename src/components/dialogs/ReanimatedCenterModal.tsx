import type { ReactNode, Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { Z_INDEX } from '@/domain/constants';
import { DialogView } from './DialogView';
import { DismissView } from './DismissView';
import { ModalBox } from './ModalBox';
import { MotionView } from '../motion/MotionView';
import { Portal } from '../hosts/Portal';
import { AppTheme, spacing } from '../theme';
import { useBackPress } from '../hooks/useBackPress';
import { useFade } from '../motion/useFade';
import { type ModalHandle, useModalRef } from './useModalRef';

interface ReanimatedCenterModalProps {
  /** A tap beside the box closes, and so do the back button and the Escape key. */
  tapToClose?: boolean;
  /** Called after each close that was not taken back. */
  onDismiss?: () => void;
  children?: ReactNode;
  ref?: Ref<ModalHandle>;
}

/** A light centre modal in the current window, opened and closed through its reference. */
export function ReanimatedCenterModal({ tapToClose = true, onDismiss, children, ref }: ReanimatedCenterModalProps) {
  const { visible, close } = useModalRef(ref);
  const dismiss = tapToClose ? close : undefined;
  useBackPress(visible, () => dismiss?.());
  const { drawn, fadeStyle } = useFade(visible, { onGone: onDismiss });
  if (!drawn) return null;
  return (
    <Portal>
      <DialogView active={visible} onRequestClose={dismiss} style={styles.layer}>
        <MotionView pointerEvents="box-none" style={[AppTheme.flex, fadeStyle]}>
          <DismissView enabled={tapToClose} onPress={dismiss} />
          <View pointerEvents="box-none" style={styles.center}>
            <ModalBox>{children}</ModalBox>
          </View>
        </MotionView>
      </DialogView>
    </Portal>
  );
}

const styles = StyleSheet.create({
  layer: { position: 'absolute', top: 0, bottom: 0, start: 0, end: 0, zIndex: Z_INDEX.modal },
  center: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing('lg') },
});
