import { fetchSignInMethodsForEmail } from 'firebase/auth';
import { useEffect, useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { useIsOpen } from '@/components/dialogs/withFreshStart';
import { firebaseErrorToMessage } from '@/domain/utils/errors';
import type { Lookup } from '@/i18n';
import { authentication } from '@/services/firebase/auth';
import type { AppNavigation } from '@/services/navigation/useAppNavigation';
import { EmailCollection } from './EmailCollection';
import { PasswordCollection } from './PasswordCollection';
import { signInTypeOf } from './signInType';

export interface EmailSignInProps {
  t: Lookup;
  navigation: AppNavigation;
  onClose: () => void;
  /** A sign-in or sign-up runs. */
  loading: boolean;
  onLogin: (email: string, password: string) => void;
  onSignUp: (email: string, password: string) => void;
  onShownChange?: (isShown: boolean) => void;
}

/** First the address, then what it asks for. It forgets everything when its sheet has gone. */
export const EmailSignIn = ({ active, ...props }: EmailSignInProps & { active: boolean }) =>
  active && <Steps {...props} />;

function Steps({ t, navigation, onClose, loading, onLogin, onSignUp, onShownChange }: EmailSignInProps) {
  const alert = useAlert();
  const [email, setEmail] = useState('');
  const [signInType, setSignInType] = useState<'new' | 'existing'>();
  const [isLookingUp, setLookingUp] = useState(false);
  const firstField = useFirstFocus(signInType);
  const isShown = useIsOpen(true);
  useEffect(() => {
    onShownChange?.(true);
    return () => onShownChange?.(false);
  }, [onShownChange]);

  const checkEmail = async (typed: string) => {
    const address = typed.trim();
    if (!address) {
      alert(t('translation:sign_up_incomplete_title'), t('translation:sign_up_incomplete_message'));
      return;
    }
    setLookingUp(true);
    setEmail(address);
    try {
      const type = signInTypeOf(await fetchSignInMethodsForEmail(authentication(), address));
      if (!isShown()) return;
      if (type === 'apple') alert(t('login:account_with_apple_title'), t('login:account_with_apple_message'));
      else if (type === 'google') alert(t('login:account_with_google_title'), t('login:account_with_google_message'));
      else setSignInType(type);
    } catch (error) {
      if (isShown()) alert(t('login:login_error'), firebaseErrorToMessage(error, t));
    }
    setLookingUp(false);
  };

  const handleLogin = (password: string) => {
    if (password) onLogin(email, password);
    else alert(t('login:password_incomplete'), t('login:password_empty'));
  };

  const handleSignUp = (password: string, confirmation: string) => {
    if (!password || !confirmation) {
      alert(t('translation:sign_up_incomplete_title'), t('translation:sign_up_incomplete_message'));
    } else if (password !== confirmation) {
      alert(t('translation:sign_up_failure_title'), t('translation:sign_up_failure_message'));
    } else onSignUp(email, password);
  };

  if (!signInType) {
    return (
      <EmailCollection t={t} fieldRef={firstField} initialEmail={email} loading={isLookingUp} onSubmit={checkEmail} />
    );
  }
  return (
    <PasswordCollection
      t={t}
      fieldRef={firstField}
      email={email}
      isNew={signInType === 'new'}
      loading={loading}
      onBack={() => setSignInType(undefined)}
      onForgot={() => {
        onClose();
        navigation.navigate('forgot', { email });
      }}
      onSubmit={signInType === 'new' ? handleSignUp : handleLogin}
    />
  );
}

/** Gives every step's first field the keyboard, once it stands. */
function useFirstFocus(step: unknown) {
  const field = useRef<TextInput>(null);
  useEffect(() => {
    const timer = setTimeout(() => field.current?.focus(), 1);
    return () => clearTimeout(timer);
  }, [step]);
  return field;
}
