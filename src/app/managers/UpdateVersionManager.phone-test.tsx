import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Linking } from 'react-native';
import { Provider } from 'react-redux';
import { AlertContext } from '@/components/dialogs/alert';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { findUpdate } from './appVersions';
import { UpdateVersionManager } from './UpdateVersionManager';

jest.mock('@/features/onboarding/stores', () => ({ ownStorePage: () => 'https://store.test/ovanto' }));
jest.mock('./appVersions', () => ({
  findUpdate: jest.fn(),
  recordVersion: () => Promise.reject(new Error('offline')),
}));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

async function signIn(update: Awaited<ReturnType<typeof findUpdate>>) {
  jest.mocked(findUpdate).mockResolvedValue(update);
  const store = createStore();
  const alert = jest.fn();
  render(
    <Provider store={store}>
      <AlertContext value={{ alert }}>
        <UpdateVersionManager />
      </AlertContext>
    </Provider>,
  );
  const activeUser = { id: 'ann', email: null, emailVerified: false };
  await act(async () => void store.dispatch({ type: ActionTypes.FIREBASE_AUTH_ACTIVE, activeUser }));
  return alert;
}

test('an update that can wait may be put off', async () => {
  await signIn('advised');
  fireEvent.press(screen.getByText('Remind me later'));
  act(() => jest.advanceTimersByTime(500));
  expect(screen.queryByText('Update Available')).toBeNull();
});

test('a required one stays, even when the store does not open', async () => {
  const alert = await signIn('required');
  expect(screen.queryByText('Remind me later')).toBeNull();
  jest.spyOn(Linking, 'openURL').mockRejectedValue(new Error('no store'));
  await act(async () => fireEvent.press(screen.getByText('Update Now')));
  expect(alert).toHaveBeenCalledWith("That didn't work...", 'Your app store failed to open. Please update Ovanto');
  expect(screen.getByText('Update Available')).toBeTruthy();
});
