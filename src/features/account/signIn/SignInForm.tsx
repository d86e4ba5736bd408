import { type ComponentProps, useCallback, useEffect, useRef, useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { AppButton } from '@/components/buttons/AppButton';
import { SvgIds } from '@/components/icons/Icon';
import { colors } from '@/components/theme';
import type { ModalHandle } from '@/components/dialogs/useModalRef';
import { lazyLoadModule } from '@/domain/platform/modules';
import type { Lookup } from '@/i18n';
import type { AppNavigation } from '@/services/navigation/useAppNavigation';
import type { EmailSignInModal } from './EmailSignInModal';
import { hasProviders } from '../operations/testAccounts';
import { TestAccounts } from './TestAccounts';
import { useAppleSignInSupport } from './useAppleSignInSupport';
import { useSignInHandler } from './useSignInHandler';

interface SignInFormProps {
  t: Lookup;
  navigation: AppNavigation;
  emailStyle?: StyleProp<ViewStyle>;
  appleStyle?: StyleProp<ViewStyle>;
  googleStyle?: StyleProp<ViewStyle>;
  /** The dialog for the e-mail address has opened or gone. */
  onDialogChange?: (isOpen: boolean) => void;
}

/** The ways to sign in, one button each. */
export function SignInForm({ t, navigation, onDialogChange, emailStyle, appleStyle, googleStyle }: SignInFormProps) {
  const handler = useSignInHandler();
  const { signInLoading } = handler;
  const alert = useAlert();
  const { Sheet, attach, open, isOpening } = useEmailSheet(() =>
    alert(t('login:login_error'), t('translation:auth_network-request-failed')),
  );
  return (
    <>
      <SignInButton
        title={t('login:sign_in_with_email')}
        icon={SvgIds.mailFilled}
        loading={isOpening}
        onPress={open}
        style={emailStyle}
      />
      {hasProviders() && (
        <>
          <AppleSignInButton
            title={t('login:sign_in_with_apple')}
            loading={signInLoading.apple}
            onPress={handler.signInWithApple}
            style={appleStyle}
          />
          <GoogleSignInButton
            title={t('login:sign_in_with_google')}
            loading={signInLoading.google}
            onPress={handler.signInWithGoogle}
            style={googleStyle}
          />
        </>
      )}
      {Sheet && (
        <Sheet
          ref={attach}
          t={t}
          navigation={navigation}
          loading={signInLoading.email}
          onLogin={handler.loginWithEmail}
          onSignUp={handler.signUpWithEmail}
          onShownChange={onDialogChange}
        />
      )}
      <TestAccounts />
    </>
  );
}

type ButtonProps = ComponentProps<typeof AppButton>;

const SignInButton = (props: ButtonProps) => (
  <AppButton color={colors.white} iconColor={colors.text} {...props} style={[borders, props.style]} />
);

const AppleSignInButton = (props: ButtonProps) =>
  useAppleSignInSupport() && <SignInButton icon={SvgIds.iosLogoFilled} {...props} />;

const GoogleSignInButton = (props: ButtonProps) => <SignInButton icon={SvgIds.google} {...props} />;

const borders = { borderColor: colors.borderLight };

/** The page does not wait for the sheet, which is fetched as soon as the buttons stand. */
const FETCH_DELAY = 300;

function useEmailSheet(onFailure: () => void) {
  const [Sheet, setSheet] = useState<typeof EmailSignInModal>();
  const sheet = useRef<ModalHandle>(null);
  const [isOpening, setIsOpening] = useState(false);
  const load = async () => {
    const module = await lazyLoadModule(() => import('./EmailSignInModal'));
    setSheet(() => module.EmailSignInModal);
  };
  useEffect(() => {
    // Without a connection the press tries again.
    const timer = setTimeout(() => load().catch(() => undefined), FETCH_DELAY);
    return () => clearTimeout(timer);
  }, []);

  const attach = useCallback(
    (handle: ModalHandle | null) => {
      sheet.current = handle;
      if (!handle || !isOpening) return;
      setIsOpening(false);
      handle.open();
    },
    [isOpening],
  );
  const open = () => {
    if (sheet.current) return sheet.current.open();
    setIsOpening(true);
    load().catch(() => {
      setIsOpening(false);
      onFailure();
    });
  };
  return { Sheet, attach, open, isOpening };
}
