import { useEffect, useRef, useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import {
  PasswordChangedIllustration,
  VerificationFailedIllustration,
  VerificationSuccessIllustration,
} from '@/components/icons/illustrations/verification';
import { useAlert } from '@/components/dialogs/alert';
import { useWrite } from '@/components/dialogs/useWrite';
import { AppButton } from '@/components/buttons/AppButton';
import { useOnChange } from '@/components/hooks/hooks';
import { Spinner } from '@/components/feedback/Spinner';
import { AppTheme } from '@/components/theme';
import { useToast } from '@/components/feedback/toast';
import { VerificationModes } from '@/domain/constants';
import { firebaseErrorToMessage } from '@/domain/utils/errors';
import { isValidVerificationMode } from '@/domain/platform/links';
import type { Lookup } from '@/i18n';
import { resetPassword } from '../operations/emailLinks';
import { setForgottenPassword } from '../operations/passwords';
import { authFailure } from '../security/authFailure';
import { followLink } from './followLink';
import { LinkMessage, LinkPage, LinkTitle, PICTURE_SIZE } from './LinkPage';
import { NewPasswordForm } from './NewPasswordForm';

interface CodeVerificationProps {
  t: Lookup;
  mode: string | undefined;
  oobCode: string | undefined;
  /** Another one with each tap on the link. */
  tap?: object;
  onPasswordChanged?: () => void;
  backToApp: () => void;
}

/** Follows one link and tells how it went. Another link takes another component. */
export function CodeVerification({ t, mode, oobCode = '', tap, onPasswordChanged, backToApp }: CodeVerificationProps) {
  const alert = useAlert();
  const toast = useToast();
  const [error, setError] = useState(isValidVerificationMode(mode) ? '' : t('errors:invald_validation_mode'));
  const [done, setDone] = useState(false);
  const [address, setAddress] = useState('');
  const { busy, write } = useWrite();
  // Typing draws nothing again but the field.
  const entered = useRef({ password: '', confirmation: '' });
  const isReset = mode === VerificationModes.RESET_PASSWORD;

  const follow = () => {
    if (!isValidVerificationMode(mode)) return;
    setError('');
    followLink(mode, oobCode).then(
      (email) => {
        setAddress(email);
        setDone(!isReset);
      },
      (failure) => setError(firebaseErrorToMessage(failure, t)),
    );
  };
  // The code works once.
  // oxlint-disable-next-line react-hooks/exhaustive-deps
  useEffect(follow, []);
  // It may have failed for lack of a connection.
  useOnChange(tap, () => error && follow());

  const changePassword = async () => {
    const password = entered.current.password.trim();
    if (password !== entered.current.confirmation.trim()) {
      alert(t('utils:try_again'), t('translation:sign_up_failure_message'));
      return;
    }
    Keyboard.dismiss();
    const change = async () => {
      // Without a password the service would only check the code once more, and succeed.
      if (!password) throw { code: 'auth/weak-password' };
      await setForgottenPassword(oobCode, address, password);
    };
    if (!(await write(change, { failure: authFailure('errors:verification_failed') }))) return;
    setDone(true);
    onPasswordChanged?.();
  };

  const handleResetPassword = async () => {
    const failure = authFailure('translation:password_reset_error_title');
    if (await write(() => resetPassword(address), { failure })) toast.show(t('translation:verification_sent'));
  };

  const content = () => {
    if (error) {
      return (
        <LinkMessage
          Illustration={VerificationFailedIllustration}
          title={t('errors:verification_failed')}
          message={error}
        />
      );
    }
    if (done) return <LinkMessage {...describeSuccess(mode, address, t)} />;
    if (!address) return <Working title={t('verification:verifying_your_link')} />;
    return (
      <NewPasswordForm
        t={t}
        onChange={(text) => (entered.current.password = text)}
        onConfirmationChange={(text) => (entered.current.confirmation = text)}
        onSubmit={changePassword}
      />
    );
  };

  return (
    <LinkPage
      backToApp={backToApp}
      buttons={
        <>
          {isReset && !!address && !done && (
            <AppButton highlighted title={t('setting:change_password')} loading={busy} onPress={changePassword} />
          )}
          {!isReset && !!address && (
            <AppButton
              title={t('verification:reset_password_title')}
              loading={busy}
              onPress={handleResetPassword}
              style={AppTheme.buttonOutline}
            />
          )}
          {(done || !!error) && <AppButton highlighted title={t('common:back_to_app')} onPress={backToApp} />}
        </>
      }
    >
      {content()}
    </LinkPage>
  );
}

function describeSuccess(mode: string | undefined, email: string, t: Lookup) {
  switch (mode) {
    case VerificationModes.RESET_PASSWORD:
      return {
        Illustration: PasswordChangedIllustration,
        title: t('common:success'),
        message: t('verification:password_reset'),
      };
    case VerificationModes.RECOVER_EMAIL:
      return {
        Illustration: VerificationSuccessIllustration,
        title: t('verification:email_recovered'),
        message: t('verification:email_recovered_message', { email }),
      };
    default:
      return {
        Illustration: VerificationSuccessIllustration,
        title: t('common:verified'),
        message: t('verification:email'),
      };
  }
}

/** Takes the room of the picture that follows. */
const Working = ({ title }: { title: string }) => (
  <>
    <View style={styles.working}>
      <Spinner size="large" />
    </View>
    <LinkTitle title={title} />
  </>
);

const styles = StyleSheet.create({
  working: { height: PICTURE_SIZE, alignItems: 'center', justifyContent: 'center' },
});
