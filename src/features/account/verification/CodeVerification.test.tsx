import { act, fireEvent, screen } from '@testing-library/react';
import {
  applyActionCode,
  checkActionCode,
  confirmPasswordReset,
  signInWithEmailAndPassword,
  type UserCredential,
  verifyPasswordResetCode,
} from 'firebase/auth';
import { beforeEach, vi } from 'vitest';
import { AlertContext } from '@/components/dialogs/alert';
import { renderInScreen } from '@/components/renderInScreen';
import { t } from '@/i18n';
import { CodeVerification } from './CodeVerification';

vi.mock('@/services/firebase/auth', () => ({ authentication: () => ({}) }));
vi.mock('firebase/auth', () => ({
  applyActionCode: vi.fn(),
  checkActionCode: vi.fn(),
  confirmPasswordReset: vi.fn(),
  signInWithEmailAndPassword: vi.fn(),
  verifyPasswordResetCode: vi.fn(),
}));
vi.mock('../operations/emailLinks', () => ({}));

const alert = vi.fn();
const open = (mode?: string) =>
  act(async () => {
    renderInScreen(
      <AlertContext value={{ alert }}>
        <CodeVerification t={t} mode={mode} oobCode="code" backToApp={() => {}} />
      </AlertContext>,
    );
  });
const buttons = () => screen.getAllByRole('button').map((button) => button.textContent);

beforeEach(() => {
  vi.resetAllMocks();
  vi.mocked(applyActionCode).mockResolvedValue();
});

test.each([
  ['verifyEmail', undefined, 'Verified', 1],
  ['verifyAndChangeEmail', { code: 'auth/expired-action-code' }, 'This link has expired.', 1],
  ['recoverEmail', undefined, 'Email recovered', 1],
  ['unknown', undefined, /Please request another link/, 0],
  [undefined, undefined, /Please request another link/, 0],
])('a link for %s that fails with %j', async (mode, failure, text, applied) => {
  const data = { email: 'ann@people.test' };
  vi.mocked(checkActionCode).mockResolvedValue({ operation: 'RECOVER_EMAIL', data });
  if (failure) vi.mocked(applyActionCode).mockRejectedValue(failure);
  await open(mode);
  screen.getByText(text);
  expect(applyActionCode).toHaveBeenCalledTimes(applied);
  expect(buttons()).toContain('Back to app');
});

test('a link that failed for lack of a connection is tried again with the next tap, one that worked is not', async () => {
  vi.mocked(applyActionCode).mockRejectedValueOnce({ code: 'auth/network-request-failed' });
  const tapped = () => <CodeVerification t={t} mode="verifyEmail" oobCode="code" tap={{}} backToApp={() => {}} />;
  const { rerender } = renderInScreen(tapped());
  await screen.findByText('Verification Failed');
  for (let tap = 0; tap < 2; tap++) {
    rerender(tapped());
    await screen.findByText('Verified');
  }
  expect(applyActionCode).toHaveBeenCalledTimes(2);
});

test('an address that cannot be told is not restored', async () => {
  vi.mocked(checkActionCode).mockResolvedValue({ operation: 'RECOVER_EMAIL', data: {} });
  await open('recoverEmail');
  screen.getByText('Please try again or contact us for help.');
  expect(applyActionCode).not.toHaveBeenCalled();
});

const submit = async (password: string, confirmation: string) => {
  fireEvent.change(screen.getByLabelText('password-input'), { target: { value: password } });
  fireEvent.change(screen.getByLabelText('Confirm password'), { target: { value: confirmation } });
  await act(async () => fireEvent.click(screen.getByRole('button', { name: 'Change Password' })));
};

test('a used link is no failure when it has set the very password, and its answer was lost', async () => {
  vi.mocked(verifyPasswordResetCode).mockResolvedValue('ann@people.test');
  vi.mocked(confirmPasswordReset).mockRejectedValue({ code: 'auth/invalid-action-code' });
  await open('resetPassword');
  vi.mocked(signInWithEmailAndPassword)
    .mockRejectedValueOnce({ code: 'auth/wrong-password' })
    .mockResolvedValueOnce({} as UserCredential);
  await submit('other1', 'other1');
  expect(alert.mock.lastCall?.[0]).toBe('Verification Failed');
  await submit('secret', 'secret');
  expect(signInWithEmailAndPassword).toHaveBeenLastCalledWith({}, 'ann@people.test', 'secret');
  screen.getByText('Success');
});

test('a new password is set when it is given twice, and never an empty one', async () => {
  vi.mocked(verifyPasswordResetCode).mockResolvedValue('ann@people.test');
  await open('resetPassword');
  await submit('secret', 'other');
  expect(alert).toHaveBeenLastCalledWith('Try again', 'Passwords do not match');
  await submit(' ', '');
  expect(alert.mock.lastCall?.slice(0, 2)).toEqual(['Verification Failed', 'Password must be at least 6 characters.']);
  expect(confirmPasswordReset).not.toHaveBeenCalled();

  vi.mocked(confirmPasswordReset).mockResolvedValue();
  await submit(' secret', 'secret ');
  expect(confirmPasswordReset).toHaveBeenCalledWith({}, 'code', 'secret');
  screen.getByText('Success');
  expect(buttons()).not.toContain('Change Password');
});
