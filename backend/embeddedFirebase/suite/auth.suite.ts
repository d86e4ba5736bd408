import {
  applyActionCode,
  checkActionCode,
  confirmPasswordReset,
  createUserWithEmailAndPassword,
  deleteUser,
  fetchSignInMethodsForEmail,
  getAdditionalUserInfo,
  GoogleAuthProvider,
  OAuthProvider,
  sendEmailVerification,
  sendPasswordResetEmail,
  signInWithCredential,
  signInWithEmailAndPassword,
  signOut,
  updateEmail,
  updatePassword,
  updateProfile,
  verifyPasswordResetCode,
  type User,
} from 'firebase/auth';
import { equal, fails } from './expect';
import type { Client, Suite } from './types';

const current = ({ auth }: Client): User => {
  if (!auth.currentUser) throw new Error('Nobody is signed in.');
  return auth.currentUser;
};

export const authSuite: Suite = (connect, server) => [
  [
    'auth: each mistake at sign-up and sign-in has its own error',
    async () => {
      const { auth, email, password } = await connect();
      await fails(createUserWithEmailAndPassword(auth, email.toUpperCase(), password), 'email-already-in-use');
      await fails(createUserWithEmailAndPassword(auth, 'nobody', password), 'invalid-email');
      await fails(createUserWithEmailAndPassword(auth, `new-${email}`, '12345'), 'weak-password');
      await fails(signInWithEmailAndPassword(auth, `new-${email}`, password), 'user-not-found');
      await fails(signInWithEmailAndPassword(auth, email, 'wrong horse'), 'wrong-password');
      equal(await fetchSignInMethodsForEmail(auth, email), ['password']);
      equal(await fetchSignInMethodsForEmail(auth, `new-${email}`), []);
    },
  ],
  [
    'auth: too many wrong passwords lock one account for a while',
    async () => {
      const { auth, email, password } = await connect();
      for (let i = 0; i < 10; i++) await fails(signInWithEmailAndPassword(auth, email, `wrong${i}`), 'wrong-password');
      await fails(signInWithEmailAndPassword(auth, email, password), 'too-many-requests');
    },
  ],
  [
    'auth: names, password and a renewed sign-in; other devices are signed out by a new password',
    async () => {
      const [here, other] = [await connect(), await connect()];
      await signInWithEmailAndPassword(other.auth, here.email, here.password);
      await updateProfile(current(here), { displayName: 'Ann Ö', photoURL: 'https://pictures.test/1' });
      await current(here).reload();
      equal([current(here).displayName, current(here).photoURL], ['Ann Ö', 'https://pictures.test/1']);
      await updatePassword(current(here), 'another horse');
      await current(here).getIdToken(true);
      await current(here).reload();
      await fails(current(other).getIdToken(true), 'user-token-expired');
      await fails(signInWithEmailAndPassword(other.auth, here.email, here.password), 'wrong-password');
      await signInWithEmailAndPassword(other.auth, here.email, 'another horse');
    },
  ],
  [
    'auth: codes from e-mails verify, reset and restore, each once',
    async () => {
      const client = await connect();
      const { auth, email } = client;
      await sendEmailVerification(current(client));
      const verify = await server.mailedCode('VERIFY_EMAIL', email);
      await applyActionCode(auth, verify);
      await fails(applyActionCode(auth, verify), 'invalid-action-code');
      await current(client).reload();
      equal(current(client).emailVerified, true);

      await sendPasswordResetEmail(auth, email);
      const reset = await server.mailedCode('PASSWORD_RESET', email);
      equal(await verifyPasswordResetCode(auth, reset), email);
      await fails(confirmPasswordReset(auth, reset, '123'), 'weak-password');
      await confirmPasswordReset(auth, reset, 'third horse');
      await fails(confirmPasswordReset(auth, reset, 'fourth horse'), 'invalid-action-code');
      await signInWithEmailAndPassword(auth, email, 'third horse');

      await updateEmail(current(client), `new-${email}`);
      equal([current(client).email, current(client).emailVerified], [`new-${email}`, false]);
      const restore = await server.mailedCode('RECOVER_EMAIL', email);
      equal((await checkActionCode(auth, restore)).data.email, email);
      await applyActionCode(auth, restore);
      await signInWithEmailAndPassword(auth, email, 'third horse');
    },
  ],
  [
    'auth: made-up Google and Apple accounts, and one account per address',
    async () => {
      const { auth, email, password } = await connect();
      const google = (person: object) => GoogleAuthProvider.credential(JSON.stringify(person));
      const first = await signInWithCredential(auth, google({ sub: `g-${email}`, email: `g-${email}`, name: 'Gus' }));
      equal([first.user.displayName, getAdditionalUserInfo(first)?.isNewUser], ['Gus', true]);
      const again = await signInWithCredential(auth, google({ sub: `g-${email}`, email: `g-${email}` }));
      equal([again.user.uid, getAdditionalUserInfo(again)?.isNewUser], [first.user.uid, false]);
      equal(await fetchSignInMethodsForEmail(auth, `g-${email}`), ['google.com']);
      const apple = new OAuthProvider('apple.com').credential({
        idToken: JSON.stringify({ sub: email }),
        rawNonce: 'n',
      });
      equal((await signInWithCredential(auth, apple)).user.providerData[0]?.providerId, 'apple.com');
      const unproven = google({ sub: `x-${email}`, email, email_verified: false });
      await fails(signInWithCredential(auth, unproven), 'account-exists-with-different-credential');
      await signInWithEmailAndPassword(auth, email, password);
    },
  ],
  [
    'auth: a deleted account is gone everywhere',
    async () => {
      const client = await connect();
      const { auth, email, password } = client;
      const user = current(client);
      await deleteUser(user);
      equal(auth.currentUser, null);
      await fails(signInWithEmailAndPassword(auth, email, password), 'user-not-found');
      await createUserWithEmailAndPassword(auth, email, password);
      await signOut(auth);
    },
  ],
];
