import { type ComponentProps, useRef } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { SvgIds } from '@/components/icons/Icon';
import { colors } from '@/components/theme';
import type { ModalHandle } from '@/components/dialogs/useModalRef';
import type { Lookup } from '@/i18n';
import type { AppNavigation } from '@/services/navigation/useAppNavigation';
import { EmailSignInModal } from './EmailSignInModal';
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
  const sheet = useRef<ModalHandle>(null);
  return (
    <>
      <SignInButton
        title={t('login:sign_in_with_email')}
        icon={SvgIds.mailFilled}
        onPress={() => sheet.current?.open()}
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
      <EmailSignInModal
        ref={sheet}
        t={t}
        navigation={navigation}
        loading={signInLoading.email}
        onLogin={handler.loginWithEmail}
        onSignUp={handler.signUpWithEmail}
        onShownChange={onDialogChange}
      />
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
