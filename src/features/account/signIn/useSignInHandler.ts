import { useEffect, useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { useOnChange } from '@/components/hooks/hooks';
import { FirebaseAuthStates } from '@/domain/constants';
import type { Lookup } from '@/i18n';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompanyInvitesLoaded, getFirebaseAuth, getUsersCompaniesLoaded } from '@/store/selectors/getters';
import { login, signUp } from '../operations/signIn';
import { signInWithApple, signInWithGoogle } from '../operations/socialSignIn';
import { socialErrorText } from './socialErrorText';

type SignInMethod = 'apple' | 'google' | 'email';

/** Starts the sign-ins and tells how they fail. Nothing follows a success: the screen is left by then. */
export function useSignInHandler(t: Lookup) {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const [signInLoading, setLoading] = useState<SignInMethod | null>(null);
  const stop = () => setLoading(null);

  useError(
    useAppSelector(({ activeUser }) => activeUser.loginError),
    (error) => {
      stop();
      alert(t('login:login_error'), error);
    },
  );
  useError(
    useAppSelector(({ activeUser }) => activeUser.signUpError),
    (error) => {
      stop();
      alert(t('translation:sign_up_error'), error);
    },
  );
  useError(
    useAppSelector(({ activeUser }) => activeUser.socialSignInError),
    (error) => {
      stop();
      const text = socialErrorText(error, t);
      if (text) alert(t('login:login_error'), text);
    },
  );
  useError(
    useAppSelector(({ usersCompanies }) => usersCompanies.error),
    stop,
  );
  useError(
    useAppSelector(({ companyInvites }) => companyInvites.error),
    stop,
  );
  useSignInEvent();

  return {
    signInLoading,
    signInWithApple: () => {
      setLoading('apple');
      void dispatch(signInWithApple());
    },
    signInWithGoogle: () => {
      setLoading('google');
      void dispatch(signInWithGoogle());
    },
    loginWithEmail: (email: string, password: string) => {
      setLoading('email');
      void dispatch(login(email, password));
    },
    signUpWithEmail: (email: string, password: string) => {
      setLoading('email');
      void dispatch(signUp(email, password));
    },
  };
}

/** Every request clears its last error first, so the same text comes again. */
function useError(error: string | null, onError: (error: string) => void): void {
  useOnChange(error, (now, before) => {
    if (now && !before) onError(now);
  });
}

function useSignInEvent(): void {
  const isActive = useAppSelector(getFirebaseAuth) === FirebaseAuthStates.ACTIVE;
  const hasCompanies = useAppSelector(getUsersCompaniesLoaded);
  const hasInvites = useAppSelector(getCompanyInvitesLoaded);
  useEffect(() => {
    if (isActive && hasCompanies && hasInvites) void logFirebaseEvent('sign_in');
  }, [isActive, hasCompanies, hasInvites]);
}
