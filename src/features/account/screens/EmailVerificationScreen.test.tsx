import { act, fireEvent, screen } from '@testing-library/react';
import { signInWithEmailAndPassword } from 'firebase/auth';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import { createStore } from '@/store/createStore';
import { verifyEmail } from '../operations/emailLinks';
import { EmailVerificationScreen } from './EmailVerificationScreen';

const user = vi.hoisted(() => ({ email: 'ann@people.test', providerData: [{ providerId: 'password' }] }));
vi.mock('@/services/firebase/auth', () => ({
  authentication: () => ({ currentUser: user, authStateReady: async () => {} }),
}));
vi.mock('firebase/auth', () => ({ reload: async () => {}, signInWithEmailAndPassword: vi.fn() }));
vi.mock('../operations/emailLinks', () => ({ reloadUser: () => async () => {}, verifyEmail: vi.fn() }));
vi.mock('../operations/socialSignIn', () => ({}));
vi.mock('../verification/useBackToApp', () => ({ useBackToApp: () => () => {} }));

test('a new address that needs a recent sign-in asks for the password, and its link goes out by itself', async () => {
  renderInScreen(
    <Provider store={createStore()}>
      <EmailVerificationScreen />
    </Provider>,
  );
  const press = (name: string) => act(async () => fireEvent.click(screen.getByRole('button', { name })));
  vi.mocked(verifyEmail).mockRejectedValueOnce({ code: 'auth/requires-recent-login' });
  fireEvent.change(screen.getByDisplayValue(user.email), { target: { value: 'new@people.test' } });
  await press('Verify email');
  fireEvent.change(screen.getByLabelText('password-input'), { target: { value: 'secret' } });
  await press('Confirm');
  expect(signInWithEmailAndPassword).toHaveBeenLastCalledWith(expect.anything(), user.email, 'secret');
  expect(vi.mocked(verifyEmail).mock.calls).toEqual([['new@people.test'], ['new@people.test']]);
  expect(screen.getByText(/new@people.test/)).toBeDefined();
});
