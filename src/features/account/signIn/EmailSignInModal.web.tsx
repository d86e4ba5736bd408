import type { Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { ModalCloseButton } from '@/components/buttons/IconButton';
import { AUTH_MAX_CONTAINER_WIDTH, spacing } from '@/components/theme';
import { type ModalHandle, useModalRef } from '@/components/dialogs/useModalRef';
import { EmailSignIn, type EmailSignInProps } from './EmailSignIn';

interface WebEmailSignInModalProps extends Omit<EmailSignInProps, 'onClose'> {
  ref?: Ref<ModalHandle>;
}

/** The modal draws its content until it has faded out: the form goes with it, not before. */
function WebEmailSignInModal({ ref, ...form }: WebEmailSignInModalProps) {
  const { visible, close } = useModalRef(ref);
  return (
    <AppCenterModal keyboardAware visible={visible} onRequestClose={close} containerStyle={styles.box}>
      <View style={styles.content}>
        <EmailSignIn {...form} active onClose={close} />
        <ModalCloseButton onPress={close} style={styles.close} />
      </View>
    </AppCenterModal>
  );
}

export { WebEmailSignInModal as EmailSignInModal };

const styles = StyleSheet.create({
  box: { maxWidth: AUTH_MAX_CONTAINER_WIDTH },
  content: { padding: spacing('xl') },
  close: { position: 'absolute', top: spacing('lg'), end: spacing('lg') },
});
