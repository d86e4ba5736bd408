import { useEffect, useState } from 'react';
import { errorHasCode } from '@/domain/utils/errors';
import { authentication } from '@/services/firebase/auth';
import type { Provider } from '../operations/testAccounts';
import { signInTypeOf } from '../signIn/signInType';

/** Who vouches for the signed-in person in place of a password; undefined for somebody who has one. */
export function useProvider(): Provider | undefined {
  const [provider, setProvider] = useState(readProvider);
  useEffect(() => {
    // A reloaded page shows its screen before it has the sign-in back.
    void authentication()
      .authStateReady()
      .then(() => setProvider(readProvider));
  }, []);
  return provider;
}

function readProvider(): Provider | undefined {
  const methods = authentication().currentUser?.providerData.map(({ providerId }) => providerId) ?? [];
  const type = signInTypeOf(methods);
  return type === 'apple' || type === 'google' ? type : undefined;
}

/** The last sign-in is too long ago for the change that was tried. */
export const needsRecentSignIn = (error: unknown): boolean =>
  errorHasCode(error) && (error.code === 'auth/requires-recent-login' || error.code === 'functions/unauthenticated');
