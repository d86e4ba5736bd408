import { errorHasCode } from '@/domain/errors';
import { authentication } from '@/services/firebase/auth';
import type { Provider } from '../operations/testAccounts';
import { signInTypeOf } from '../signIn/signInType';

/** Who else vouches for the signed-in person; undefined for somebody with a password. */
export function providerOfUser(): Provider | undefined {
  const methods = authentication().currentUser?.providerData.map(({ providerId }) => providerId) ?? [];
  const type = signInTypeOf(methods);
  return type === 'apple' || type === 'google' ? type : undefined;
}

/** The last sign-in is too long ago for the change that was tried. */
export const needsRecentSignIn = (error: unknown): boolean =>
  errorHasCode(error) && (error.code === 'auth/requires-recent-login' || error.code === 'functions/unauthenticated');
