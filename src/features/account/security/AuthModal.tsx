import { signInWithEmailAndPassword } from 'firebase/auth';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { useDialogTitleId } from '@/components/dialogs/dialogTitle';
import { useWrite } from '@/components/dialogs/useWrite';
import { type DialogFrame, useIsOpen, withFreshStart } from '@/components/dialogs/withFreshStart';
import { useModalState } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, AUTH_MAX_CONTAINER_WIDTH, colors, spacing } from '@/components/theme';
import type { Lookup } from '@/i18n';
import { authentication } from '@/services/firebase/auth';
import { useAppDispatch } from '@/store/hooks';
import { readAddress } from '../operations/passwords';
import { confirmWithProvider } from '../operations/socialSignIn';
import type { Provider } from '../operations/testAccounts';
import { TestAccounts } from '../signIn/TestAccounts';
import { authFailure, providerFailure } from './authFailure';
import { PasswordField } from './PasswordField';
import { useProvider } from './recentSignIn';

interface ConfirmationProps {
  t: Lookup;
  /** The sign-in is recent again: the change can be tried once more. */
  onAuthSuccess: () => void;
}

type AuthModalProps = ConfirmationProps & DialogFrame;

/** Makes sure that the signed-in person is the one who uses the app. */
export const AuthModal = withFreshStart(function AuthModal({ t, onAuthSuccess, ...dialog }: AuthModalProps) {
  const isOpen = useIsOpen(dialog.visible);
  const finish = () => {
    // Whoever has closed the dialog meanwhile has given the change up.
    if (!isOpen()) return;
    dialog.onRequestClose();
    onAuthSuccess();
  };
  return (
    <AppCenterModal {...dialog} keyboardAware tapToDismiss containerStyle={styles.box}>
      <View style={styles.content}>
        <Confirmation t={t} onAuthSuccess={finish} />
      </View>
    </AppCenterModal>
  );
});

/** How to open the dialog, and what it is drawn with. */
export function useAuthModal(t: Lookup) {
  const [visible, toggle] = useModalState();
  return { openAuthModal: toggle(true), authModal: { t, visible, onRequestClose: toggle(false) } };
}

function Confirmation(props: ConfirmationProps) {
  const provider = useProvider();
  return provider ? <ProviderConfirmation {...props} provider={provider} /> : <PasswordConfirmation {...props} />;
}

function PasswordConfirmation({ t, onAuthSuccess }: ConfirmationProps) {
  const password = useRef('');
  const [hidden, setHidden] = useState(true);
  const { busy, write } = useWrite();
  const handleAuth = async () => {
    const confirm = async () => signInWithEmailAndPassword(authentication(), await readAddress(), password.current);
    if (await write(confirm, { failure: authFailure('common:auth_failed') })) onAuthSuccess();
  };
  return (
    <>
      <Text id={useDialogTitleId()} style={AppTheme.subtitleMedium}>
        {t('login:enter_password_confirm_identity')}
      </Text>
      <PasswordField
        autoFocus
        placeholder={t('common:enter_password')}
        accessibilityLabel="password-input"
        autoComplete="current-password"
        returnKeyType="go"
        hidden={hidden}
        onToggleHidden={() => setHidden(!hidden)}
        onChangeText={(text) => (password.current = text)}
        onSubmitEditing={handleAuth}
      />
      <AppButton highlighted title={t('common:confirm')} loading={busy} onPress={handleAuth} style={styles.button} />
    </>
  );
}

const providers = {
  apple: { title: 'login:sign_in_with_apple', icon: SvgIds.iosLogoFilled },
  google: { title: 'login:sign_in_with_google', icon: SvgIds.google },
} as const;

/** For an account without a password. */
function ProviderConfirmation({ t, provider, onAuthSuccess }: ConfirmationProps & { provider: Provider }) {
  const dispatch = useAppDispatch();
  const { busy, write } = useWrite();
  const confirm = async () => {
    const failure = providerFailure('common:auth_failed');
    if (await write(() => dispatch(confirmWithProvider(provider)), { failure })) onAuthSuccess();
  };
  const { title, icon } = providers[provider];
  return (
    <>
      <Text id={useDialogTitleId()} style={AppTheme.subtitleMedium}>
        {t('translation:auth_requires-recent-login')}
      </Text>
      <AppButton
        title={t(title)}
        icon={icon}
        iconColor={colors.text}
        loading={busy}
        onPress={confirm}
        style={styles.button}
      />
      <TestAccounts />
    </>
  );
}

const styles = StyleSheet.create({
  box: { maxWidth: AUTH_MAX_CONTAINER_WIDTH },
  content: { padding: spacing('xl') },
  button: { marginTop: spacing('xl') },
});
