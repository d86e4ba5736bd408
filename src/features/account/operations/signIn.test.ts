import { updateEmail } from 'firebase/auth';
import { vi } from 'vitest';
import { initTranslations } from '@/i18n';
import en from '@/i18n/tables/en.json';
import { authentication } from '@/services/firebase/auth';
import { setServer } from '@/services/server/serverUrl';
import { createStore } from '@/store/createStore';
import { startTestServer } from '../../../../backend/functions/shared/testServer';
import { changePassword, setForgottenPassword } from './passwords';
import { login, signUp } from './signIn';
import { beforeSignOut, deAuth } from './signOut';
import { confirmWithProvider, signInWithApple, signInWithGoogle } from './socialSignIn';
import { setTestAccountPicker } from './testAccounts';

const server = await startTestServer(async () => ({}));
afterAll(server.stop);
setServer(server);
await initTranslations({ en }, 'en');

const { dispatch, getState } = createStore();
const signedIn = () => authentication().currentUser?.email;

test('an account is made once and opens with its password', async () => {
  await dispatch(signUp('Ann@people.test', 'correct horse'));
  expect(getState().activeUser).toMatchObject({ signUpSuccess: true, data: { email: 'Ann@people.test' } });
  await expect(dispatch(signUp('ann@people.test', 'another horse'))).rejects.toThrow('auth/email-already-in-use');
  expect(getState().activeUser.signUpError).toBe('Email address is already in use by another account.');
  await vi.waitFor(() => expect(getState().tutorial.event).toBe('auth/email-already-in-use'));

  let atStep: string | null | undefined;
  const drop = beforeSignOut(async () => (atStep = signedIn()));
  await deAuth();
  drop();
  expect([atStep, signedIn()]).toEqual(['ann@people.test', undefined]);

  await expect(dispatch(login('ann@people.test', 'another horse'))).rejects.toThrow('auth/wrong-password');
  expect(getState().activeUser).toMatchObject({ loginError: 'Password is incorrect.', loginSuccess: false });
  await dispatch(login('ann@people.test', 'correct horse'));
  expect(getState().activeUser).toMatchObject({ loginError: null, loginSuccess: true });
});

test('a second try is understood when the answer to the first was lost', async () => {
  const address = 'cy@people.test';
  await dispatch(signUp(address, 'first horse'));
  await deAuth();
  await dispatch(signUp(address, 'first horse'));
  expect(signedIn()).toBe(address);

  for (const _ of [1, 2]) await changePassword('first horse', 'second horse');
  await expect(changePassword('first horse', 'third horse')).rejects.toThrow('auth/wrong-password');
  await dispatch(login(address, 'second horse'));
  await deAuth();

  // The link of an e-mail has done its work, and may be opened on somebody else's phone.
  await setForgottenPassword('used', address, 'second horse');
  expect(signedIn()).toBe(address);
  await dispatch(signUp('bea@people.test', 'other horse'));
  await expect(setForgottenPassword('used', address, 'second horse')).rejects.toThrow('auth/invalid-action-code');
  expect(signedIn()).toBe('bea@people.test');
  await deAuth();
});

test('a password can be changed after another device has changed the address', async () => {
  const other = await server.connect();
  await dispatch(login(other.email, other.password));
  await updateEmail(other.auth.currentUser!, 'dee@people.test');
  await changePassword(other.password, 'second horse');
  expect(signedIn()).toBe('dee@people.test');
  await deAuth();
});

test('test accounts stand in for those of Apple and Google', async () => {
  const pick = vi.fn(async () => ({ email: 'bob@people.test', name: 'Bob' }));
  setTestAccountPicker(pick);
  await dispatch(signInWithGoogle());
  expect(signedIn()).toBe('bob@people.test');
  await dispatch(confirmWithProvider('google'));
  pick.mockResolvedValueOnce({ email: 'eve@people.test', name: 'Eve' });
  await expect(dispatch(confirmWithProvider('google'))).rejects.toMatchObject({ code: 'auth/user-mismatch' });
  expect(signedIn()).toBe('bob@people.test');
  await deAuth();

  setTestAccountPicker(async () => null);
  await expect(dispatch(signInWithApple())).rejects.toThrow('cancelled');
  expect(getState().activeUser).toMatchObject({ socialSignInLoading: false, socialSignInError: 'cancelled' });
  expect(signedIn()).toBeUndefined();
});
