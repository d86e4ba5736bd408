import { useEffect } from 'react';
import { useWrite } from '@/components/dialogs/useWrite';
import { FirebaseAuthStates } from '@/domain/constants';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompanyInvitesLoaded, getFirebaseAuth, getUsersCompaniesLoaded } from '@/store/selectors/getters';
import { login, signUp } from '../operations/signIn';
import { signInWithApple, signInWithGoogle } from '../operations/socialSignIn';
import { authFailure, providerFailure } from '../security/authFailure';

/** Runs the sign-ins and shows how they fail. Nothing follows a success: the screen is left by then. */
export function useSignInHandler() {
  const dispatch = useAppDispatch();
  // Somebody who has closed a provider's window may go another way before the window's end is noticed.
  const apple = useWrite();
  const google = useWrite();
  const email = useWrite();
  useSignInEvent();

  return {
    signInLoading: { apple: apple.busy, google: google.busy, email: email.busy },
    signInWithApple: () =>
      apple.write(() => dispatch(signInWithApple()), { failure: providerFailure('login:login_error') }),
    signInWithGoogle: () =>
      google.write(() => dispatch(signInWithGoogle()), { failure: providerFailure('login:login_error') }),
    loginWithEmail: (address: string, password: string) =>
      email.write(() => dispatch(login(address, password)), { failure: authFailure('login:login_error') }),
    signUpWithEmail: (address: string, password: string) =>
      email.write(() => dispatch(signUp(address, password)), { failure: authFailure('translation:sign_up_error') }),
  };
}

function useSignInEvent(): void {
  const isActive = useAppSelector(getFirebaseAuth) === FirebaseAuthStates.ACTIVE;
  const hasCompanies = useAppSelector(getUsersCompaniesLoaded);
  const hasInvites = useAppSelector(getCompanyInvitesLoaded);
  useEffect(() => {
    if (isActive && hasCompanies && hasInvites) void logFirebaseEvent('sign_in');
  }, [isActive, hasCompanies, hasInvites]);
}
