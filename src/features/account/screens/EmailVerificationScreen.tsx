import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { VerifyEmailIllustration } from '@/components/icons/illustrations/verification';
import { useWrite } from '@/components/dialogs/useWrite';
import { AppButton } from '@/components/buttons/AppButton';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { emailInput } from '@/components/inputs/TextInput';
import { AppTheme, spacing } from '@/components/theme';
import { useToast } from '@/components/feedback/toast';
import type { BoundLookup } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import { authentication } from '@/services/firebase/auth';
import { useAppDispatch } from '@/store/hooks';
import { reloadUser, verifyEmail } from '../operations/emailLinks';
import { authFailure } from '../security/authFailure';
import { AuthModal, useAuthModal } from '../security/AuthModal';
import { needsRecentSignIn } from '../security/recentSignIn';
import { LinkMessage, LinkPage } from '../verification/LinkPage';
import { useBackToApp } from '../verification/useBackToApp';

function EmailVerification({ t }: { t: BoundLookup<'email_verification'> }) {
  const dispatch = useAppDispatch();
  const toast = useToast();
  const backToApp = useBackToApp();
  const [email, setEmail] = useState(() => authentication().currentUser?.email ?? '');
  const [sent, setSent] = useState(false);
  const { busy, write } = useWrite();
  const { authModal, openAuthModal } = useAuthModal(t);

  const getEmail = async () => {
    try {
      await dispatch(reloadUser());
    } catch {
      return;
    }
    const address = authentication().currentUser?.email ?? '';
    // What was typed meanwhile stays.
    setEmail((current) => (current === email ? address : current));
  };
  useEffect(() => {
    // A reloaded page shows its screen before it has the sign-in back.
    void authentication().authStateReady().then(getEmail);
    // oxlint-disable-next-line react-hooks/exhaustive-deps
  }, []);

  const handleVerifyEmail = async () => {
    const address = email.trim();
    if (!address) return;
    const explain = (error: unknown) => {
      if (needsRecentSignIn(error)) return openAuthModal();
      return error === 'missing-user'
        ? { title: t('errors:verification_failed'), message: t('errors:missing_current_user') }
        : authFailure('errors:verification_failed')(error);
    };
    if (!(await write(() => verifyEmail(address), { failure: explain }))) return;
    toast.show(t('translation:verification_sent'));
    setSent(true);
  };

  return (
    <LinkPage
      backToApp={backToApp}
      buttons={
        <AppButton
          highlighted={!sent}
          title={t(sent ? 'common:resend_email' : 'verify_email')}
          loading={busy}
          onPress={handleVerifyEmail}
          style={sent && AppTheme.buttonOutline}
        />
      }
    >
      <LinkMessage
        Illustration={VerifyEmailIllustration}
        title={t(sent ? 'verification:check_your_inbox' : 'verify_your_email')}
        message={sent ? t('link_sent_to_email', { email: email.trim() }) : t('enter_your_email')}
      />
      {!sent && (
        <ModalTextInput
          placeholder={t('common:email_address')}
          {...emailInput}
          returnKeyType="go"
          value={email}
          onChangeText={setEmail}
          onSubmitEditing={handleVerifyEmail}
          containerStyle={styles.field}
        />
      )}
      <AuthModal {...authModal} onAuthSuccess={() => void handleVerifyEmail()} />
    </LinkPage>
  );
}

/** Asks for the e-mail that proves the person's address, or a new one that then replaces it. */
export const EmailVerificationScreen = withNamespaces('email_verification')(EmailVerification);

const styles = StyleSheet.create({ field: { marginTop: spacing('lg') } });
