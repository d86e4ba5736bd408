import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { fetchSignInMethodsForEmail } from 'firebase/auth';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertContext } from '@/components/dialogs/alert';
import { renderInScreen } from '@/components/renderInScreen';
import { t } from '@/i18n';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { login, signUp } from '../operations/signIn';
import { SignInForm } from './SignInForm';

vi.mock('firebase/auth', { spy: true });
vi.mock('@/services/firebase/auth', () => ({ authentication: vi.fn() }));
vi.mock('../operations/signIn', () => {
  const operation = () => vi.fn(() => ({ type: 'started' }));
  return { login: operation(), signUp: operation() };
});

const navigation = { navigate: vi.fn(), replace: vi.fn(), goBack: vi.fn(), canGoBack: () => false, popToTop: vi.fn() };

function setUp() {
  const store = createStore();
  const alert = vi.fn();
  renderInScreen(
    <Provider store={store}>
      <AlertContext value={{ alert }}>
        <SignInForm t={t} navigation={navigation} />
      </AlertContext>
    </Provider>,
  );
  return { alert, dispatch: (action: Parameters<typeof store.dispatch>[0]) => act(() => void store.dispatch(action)) };
}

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
  const { alert } = setUp();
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
  const { alert, dispatch } = setUp();
  await enterAddress('ann@people.test', ['google.com', 'password']);
  type('password-input', 'wrong horse');
  press('Log In');
  expect(login).toHaveBeenCalledWith('ann@people.test', 'wrong horse');
  expect(screen.getByRole('button', { name: 'Log In' }).getAttribute('aria-busy')).toBe('true');
  for (const times of [1, 2]) {
    dispatch({ type: ActionTypes.LOGIN_REQUEST });
    dispatch({ type: ActionTypes.LOGIN_REQUEST_FAILURE, error: 'Password is incorrect.' });
    expect(alert.mock.calls).toEqual(Array(times).fill(['Login Error', 'Password is incorrect.']));
  }
  expect(screen.getByRole('button', { name: 'Log In' }).getAttribute('aria-busy')).toBe('false');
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
  const { alert } = setUp();
  await enterAddress('ann@people.test', methods);
  expect(alert).toHaveBeenCalledWith(title, expect.stringContaining('Your account was created with'));
  expect(screen.getByLabelText('username-input')).toHaveProperty('value', 'ann@people.test');
});

test.each([
  ['cancelled', []],
  ['Firebase: Error (auth/popup-closed-by-user).', []],
  ['Firebase: Error (auth/network-request-failed).', ['Login Error', 'Please check your internet and try again']],
  ['missing_token', ['Login Error', 'Please try again or contact us for help.']],
])('a sign-in with Apple or Google that ends with "%s"', (error, shown) => {
  const { alert, dispatch } = setUp();
  dispatch({ type: ActionTypes.SOCIAL_SIGN_IN_ERROR, provider: 'google', error });
  expect(alert.mock.calls.flat()).toEqual(shown);
});
