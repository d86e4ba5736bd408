import { act, fireEvent, screen } from '@testing-library/react';
import { signInWithEmailAndPassword, updateEmail, type UserCredential } from 'firebase/auth';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertContext } from '@/components/dialogs/alert';
import { renderInScreen } from '@/components/renderInScreen';
import { t } from '@/i18n';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { ChangeEmail } from './ChangeEmail';

const user = vi.hoisted(() => ({ email: 'ann@people.test', providerData: [{ providerId: 'password' }] }));
/** Right after a start, the sign-in is not restored yet. */
const auth = vi.hoisted(() => ({
  currentUser: null as typeof user | null,
  authStateReady: async () => void (auth.currentUser = user),
}));
vi.mock('@/services/firebase/auth', () => ({ authentication: () => auth }));
vi.mock('firebase/auth', () => ({ reload: async () => {}, signInWithEmailAndPassword: vi.fn(), updateEmail: vi.fn() }));
vi.mock('../operations/emailLinks', () => ({ reloadUser: () => async () => {} }));
vi.mock('../operations/updateEmployeeEmail', () => ({ updateEmployeeEmail: () => async () => {} }));
vi.mock('../operations/socialSignIn', () => ({}));

const enter = (label: string, value: string) => fireEvent.change(screen.getByLabelText(label), { target: { value } });
const press = (name: string) => act(async () => fireEvent.click(screen.getByRole('button', { name })));

/** Asks for another address, which needs a recent sign-in. */
async function open() {
  const store = createStore();
  const activeUser = { id: 'u', email: user.email, emailVerified: true };
  store.dispatch({ type: ActionTypes.FIREBASE_AUTH_ACTIVE, activeUser });
  const alert = vi.fn();
  const onEmailUpdated = vi.fn();
  renderInScreen(
    <Provider store={store}>
      <AlertContext value={{ alert }}>
        <ChangeEmail t={t} onEmailUpdated={onEmailUpdated} />
      </AlertContext>
    </Provider>,
  );
  vi.mocked(updateEmail).mockReset().mockRejectedValueOnce({ code: 'auth/requires-recent-login' });
  enter('Enter your email', ' new@people.test ');
  await press('Confirm Email');
  enter('password-input', 'secret');
  return { alert, onEmailUpdated };
}

test('a change that needs a recent sign-in asks for the password and goes on by itself', async () => {
  const { alert, onEmailUpdated } = await open();
  vi.mocked(signInWithEmailAndPassword).mockRejectedValueOnce({ code: 'auth/wrong-password' });
  await press('Confirm');
  expect(alert.mock.calls.map(([title, message]) => [title, message])).toEqual([
    ['Authentication failed', 'Password is incorrect.'],
  ]);
  expect(onEmailUpdated).not.toHaveBeenCalled();

  await press('Confirm');
  expect(signInWithEmailAndPassword).toHaveBeenLastCalledWith(expect.anything(), user.email, 'secret');
  expect(updateEmail).toHaveBeenLastCalledWith(user, 'new@people.test');
  expect(onEmailUpdated).toHaveBeenCalledWith('new@people.test');
});

test('whoever closes the question about the password has given the change up', async () => {
  await open();
  let answer = () => {};
  vi.mocked(signInWithEmailAndPassword).mockReturnValueOnce(
    new Promise((resolve) => (answer = () => resolve({} as UserCredential))),
  );
  await press('Confirm');
  fireEvent.keyDown(document, { key: 'Escape' });
  await act(async () => answer());
  expect(updateEmail).toHaveBeenCalledTimes(1);
});
