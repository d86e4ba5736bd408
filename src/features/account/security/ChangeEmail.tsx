import { updateEmail } from 'firebase/auth';
import { useRef } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { useWrite } from '@/components/dialogs/useWrite';
import { AppButton } from '@/components/buttons/AppButton';
import { SvgIds } from '@/components/icons/Icon';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { emailInput } from '@/components/inputs/TextInput';
import { spacing } from '@/components/theme';
import { alertCommonError } from '@/domain/platform/alerts';
import { errorHasCode } from '@/domain/utils/errors';
import { type Lookup, t } from '@/i18n';
import { authentication } from '@/services/firebase/auth';
import { requireWritable } from '@/services/server/writeLock';
import { useAppDispatch } from '@/store/hooks';
import { reloadUser } from '../operations/emailLinks';
import { updateEmployeeEmail } from '../operations/updateEmployeeEmail';
import { authFailure } from './authFailure';
import { AuthModal, useAuthModal } from './AuthModal';
import { needsRecentSignIn } from './recentSignIn';

interface ChangeEmailProps {
  t: Lookup;
  onEmailUpdated: (email: string) => void;
  style?: StyleProp<ViewStyle>;
  inputStyle?: StyleProp<ViewStyle>;
  buttonStyle?: StyleProp<ViewStyle>;
}

/** Changes the address that the person signs in with, and the copies that their companies hold. */
export function ChangeEmail({ t, onEmailUpdated, style, inputStyle, buttonStyle }: ChangeEmailProps) {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const entered = useRef('');
  const { busy, write } = useWrite();
  const { authModal, openAuthModal } = useAuthModal(t);

  const onUpdateEmail = async () => {
    // Right after a start, the sign-in is still being restored.
    await authentication().authStateReady();
    const email = entered.current.trim();
    if (!email) return;
    const { currentUser } = authentication();
    if (!currentUser) {
      alertCommonError(alert, t);
      return;
    }
    if (currentUser.email === email) {
      alert('Email not updated', 'You are already using this email for your account.');
      return;
    }
    const change = async () => {
      requireWritable();
      await updateEmail(currentUser, email);
    };
    const explain = (error: unknown) => (needsRecentSignIn(error) ? openAuthModal() : describeFailure(error));
    if (!(await write(change, { failure: explain }))) return;
    dispatch(reloadUser()).catch(() => {});
    dispatch(updateEmployeeEmail(email)).catch(() => {});
    onEmailUpdated(email);
  };

  return (
    <View style={style}>
      <ModalTextInput
        svgId={SvgIds.mail}
        placeholder={t('common:enter_your_email')}
        {...emailInput}
        returnKeyType="go"
        blurOnSubmit={false}
        onChangeText={(text) => (entered.current = text)}
        onSubmitEditing={onUpdateEmail}
        containerStyle={inputStyle}
      />
      <AppButton
        highlighted
        title={t('common:confirm_email')}
        loading={busy}
        onPress={onUpdateEmail}
        style={[styles.button, buttonStyle]}
      />
      <AuthModal {...authModal} onAuthSuccess={() => void onUpdateEmail()} />
    </View>
  );
}

function describeFailure(error: unknown) {
  switch (errorHasCode(error) && error.code) {
    case 'auth/invalid-email':
      return authFailure('translation:invalid_email_error_title')(error);
    case 'auth/email-already-in-use':
      return authFailure('translation:email_in_use_error_title')(error);
    default:
      return { title: t('common:network_error'), message: t('common:network_error_message') };
  }
}

const styles = StyleSheet.create({ button: { marginTop: spacing('xl') } });
