import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { fetchSignInMethodsForEmail } from 'firebase/auth';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertContext } from '@/components/dialogs/alert';
import { renderInScreen } from '@/components/renderInScreen';
import { t } from '@/i18n';
import { setServer } from '@/services/server/serverUrl';
import { createStore } from '@/store/createStore';
import { login, signUp } from '../operations/signIn';
import { signInWithApple, signInWithGoogle } from '../operations/socialSignIn';
import { SignInForm } from './SignInForm';

vi.mock('firebase/auth', { spy: true });
vi.mock('@/services/firebase/auth', () => ({ authentication: vi.fn() }));
vi.mock('../operations/signIn', () => ({ login: vi.fn(), signUp: vi.fn(() => async () => {}) }));
vi.mock('../operations/socialSignIn', () => ({ signInWithApple: vi.fn(), signInWithGoogle: vi.fn() }));

const navigation = { navigate: vi.fn(), replace: vi.fn(), goBack: vi.fn(), canGoBack: () => false, popToTop: vi.fn() };

function setUp() {
  const alert = vi.fn();
  renderInScreen(
    <Provider store={createStore()}>
      <AlertContext value={{ alert }}>
        <SignInForm t={t} navigation={navigation} />
      </AlertContext>
    </Provider>,
  );
  return alert;
}

const fail = (error: object) => async () => Promise.reject(error);
const isBusy = (name: string) => screen.getByRole('button', { name }).getAttribute('aria-busy') === 'true';
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
const type = (label: string, value: string) => fireEvent.change(screen.getByLabelText(label), { target: { value } });

/** Opens the sheet and enters an address that has these ways to sign in. */
async function enterAddress(address: string, methods: string[]) {
  vi.mocked(fetchSignInMethodsForEmail).mockReset().mockResolvedValue(methods);
  press('Continue with Email');
  await screen.findByLabelText('username-input');
  type('username-input', address);
  await act(async () => press('Next'));
}

test('a new address gets an account when both passwords are the same', async () => {
  const alert = setUp();
  await enterAddress('  ', []);
  expect(alert).toHaveBeenLastCalledWith('Sign Up Incomplete', 'Complete all fields before signing up.');
  expect(fetchSignInMethodsForEmail).not.toHaveBeenCalled();

  type('username-input', ' ann@people.test ');
  await act(async () => press('Next'));
  type('password-input', 'correct horse');
  type('Confirm password', 'correct house');
  press('Sign Up');
  expect(alert).toHaveBeenLastCalledWith('Sign up failure', 'Passwords do not match');
  expect(signUp).not.toHaveBeenCalled();

  type('Confirm password', 'correct horse');
  press('Sign Up');
  expect(signUp).toHaveBeenCalledWith('ann@people.test', 'correct horse');
});

test('a refused sign-in says why every time and keeps what was typed', async () => {
  const alert = setUp();
  await enterAddress('ann@people.test', ['google.com', 'password']);
  type('password-input', 'wrong horse');
  for (const times of [1, 2]) {
    vi.mocked(login).mockReturnValueOnce(fail({ code: 'auth/wrong-password' }));
    press('Log In');
    expect(isBusy('Log In')).toBe(true);
    await waitFor(() => expect(isBusy('Log In')).toBe(false));
    expect(alert.mock.calls.map(([title, message]) => [title, message])).toEqual(
      Array(times).fill(['Login Error', 'Password is incorrect.']),
    );
  }
  expect(login).toHaveBeenCalledWith('ann@people.test', 'wrong horse');
  expect(screen.getByLabelText('password-input')).toHaveProperty('value', 'wrong horse');

  // Closed, it forgets everything.
  press('Close');
  await waitFor(() => expect(screen.queryByLabelText('password-input')).toBeNull());
  press('Continue with Email');
  expect(await screen.findByLabelText('username-input')).toHaveProperty('value', '');
});

test.each([
  [['google.com', 'apple.com'], 'Sign in with Apple'],
  [['google.com'], 'Sign in with Google'],
])('an account made with %s asks for that button', async (methods, title) => {
  const alert = setUp();
  await enterAddress('ann@people.test', methods);
  expect(alert).toHaveBeenCalledWith(title, expect.stringContaining('Your account was created with'));
  expect(screen.getByLabelText('username-input')).toHaveProperty('value', 'ann@people.test');
});

test.each([
  [new Error('cancelled'), []],
  [{ code: 'auth/popup-closed-by-user', message: 'Firebase: Error (auth/popup-closed-by-user).' }, []],
  [{ code: 'auth/network-request-failed' }, ['Login Error', 'Please check your internet and try again']],
  [new Error('missing_token'), ['Login Error', 'Please try again or contact us for help.']],
])('a sign-in with Google that ends with %j', async (error, shown) => {
  const alert = setUp();
  vi.mocked(signInWithGoogle).mockReturnValueOnce(fail(error));
  press('Continue with Google');
  await waitFor(() => expect(isBusy('Continue with Google')).toBe(false));
  expect(alert.mock.calls.flatMap(([title, message]) => [title, message])).toEqual(shown);
});

test('the end of a sign-in that was given up leaves the next one running', async () => {
  setUp();
  let giveUp = (_error: Error) => {};
  vi.mocked(signInWithApple).mockReturnValueOnce(() => new Promise((_, reject) => (giveUp = reject)));
  vi.mocked(signInWithGoogle).mockReturnValueOnce(() => new Promise(() => {}));
  press('Continue with Apple');
  press('Continue with Google');
  await act(async () => giveUp(new Error('cancelled')));
  expect([isBusy('Continue with Apple'), isBusy('Continue with Google')]).toEqual([false, true]);
});

test("a company's own server is offered without Apple and Google, which it knows on its own machine only", () => {
  setServer({ url: 'https://clock.acme.test' });
  setUp();
  expect(screen.getAllByRole('button').map(({ textContent }) => textContent)).toEqual(['Continue with Email']);
});
