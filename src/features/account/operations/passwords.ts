import {
  confirmPasswordReset,
  createUserWithEmailAndPassword,
  reload,
  signInWithEmailAndPassword,
  updatePassword,
  type User,
  type UserCredential,
} from 'firebase/auth';
import { errorHasCode } from '@/domain/utils/errors';
import { authentication } from '@/services/firebase/auth';
import { requireWritable } from '@/services/server/writeLock';

// The answer to a first try may be lost. The second is refused then, and the password that it would set holds already.

export const createAccount = (email: string, password: string): Promise<UserCredential> =>
  createUserWithEmailAndPassword(authentication(), email, password).catch(
    orSignIn('auth/email-already-in-use', email, password),
  );

/** Right after a start, the sign-in is still being restored. */
async function readUser(): Promise<User> {
  const auth = authentication();
  await auth.authStateReady();
  if (!auth.currentUser) throw new Error('missing-user');
  return auth.currentUser;
}

/** What the signed-in person signs in with. Another device may have changed it. */
export async function readAddress(): Promise<string> {
  const currentUser = await readUser();
  // What keeps the address from coming is told by the sign-in that follows.
  await reload(currentUser).catch(() => {});
  return currentUser.email ?? '';
}

/** `old` is undefined for an account without a password, which gets its first one. */
export async function changePassword(old: string | undefined, password: string): Promise<void> {
  requireWritable();
  const auth = authentication();
  if (old !== undefined) {
    const email = await readAddress();
    await signInWithEmailAndPassword(auth, email, old).catch(orSignIn('auth/wrong-password', email, password));
  }
  await updatePassword(await readUser(), password);
}

/** With the code of an e-mail, also on a device where somebody else is signed in, who stays so. */
export async function setForgottenPassword(code: string, email: string, password: string): Promise<void> {
  const auth = authentication();
  try {
    await confirmPasswordReset(auth, code, password);
  } catch (error) {
    if (auth.currentUser && auth.currentUser.email !== email) throw error;
    await orSignIn('auth/invalid-action-code', email, password)(error);
  }
}

const orSignIn = (refusal: string, email: string, password: string) => async (error: unknown) => {
  if (!hasCode(error, refusal)) throw error;
  return signInWithEmailAndPassword(authentication(), email, password).catch((failure) => {
    throw hasCode(failure, 'auth/wrong-password') ? error : failure;
  });
};

const hasCode = (error: unknown, code: string): boolean => errorHasCode(error) && error.code === code;
