import { act, render } from '@testing-library/react';
import { Linking } from 'react-native';
import { Provider } from 'react-redux';
import { afterEach, beforeEach, vi } from 'vitest';
import { rootNavigation } from '@/services/navigation/navigationRef';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { DeepLinking } from './DeepLinking';

const page = 'https://ovanto.example/';
const verifyEmail = `${page}verification?deep_link_value=verification&mode=verifyEmail&oobCode=x`;
const resetPassword = `${page}verification?deep_link_value=verification&mode=resetPassword&oobCode=y`;
const opened = ['verification', { mode: 'verifyEmail', oobCode: 'x' }];

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('a link waits until its screen can be reached, and opens once', async () => {
  const navigate = vi.spyOn(rootNavigation, 'navigate').mockReturnValue();
  vi.spyOn(Linking, 'getInitialURL').mockResolvedValue(`${page}?deep_link_value=email_invite`);
  let tap: (event: { url: string }) => void = () => {};
  vi.spyOn(Linking, 'addEventListener').mockImplementation((_, handle) => {
    tap = handle;
    return { remove() {} } as ReturnType<typeof Linking.addEventListener>;
  });
  const store = createStore();
  const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
  const view = (
    <Provider store={store}>
      <DeepLinking />
    </Provider>
  );
  const { unmount } = render(view);
  await wait(200);

  // Signed out: the first link waits, a later one takes its place, an unknown one does not.
  act(() => void store.dispatch({ type: ActionTypes.FIREBASE_AUTH_INACTIVE }));
  act(() => tap({ url: verifyEmail }));
  act(() => tap({ url: `${page}?deep_link_value=unknown` }));
  await wait(200);
  expect(navigate).not.toHaveBeenCalled();

  act(() => {
    store.dispatch({
      type: ActionTypes.FIREBASE_AUTH_ACTIVE,
      activeUser: { id: 'u', email: 'a@b.c', emailVerified: false },
    });
    store.dispatch({ type: ActionTypes.COMPANY_INVITES_SUCCESS, companyInvites: [] });
  });
  await wait(200);
  expect(navigate).not.toHaveBeenCalled();
  act(() => void store.dispatch({ type: ActionTypes.USERS_COMPANIES_LOADED, companies: {} }));
  await wait(200);
  expect(navigate.mock.calls).toEqual([opened]);

  // A second report of the same tap, another stack, or the handler being put in place again do not open it anew.
  act(() => tap({ url: verifyEmail }));
  act(() => void store.dispatch({ type: ActionTypes.FIREBASE_AUTH_INACTIVE }));
  unmount();
  render(view);
  await wait(200);
  expect(navigate).toHaveBeenCalledTimes(1);

  act(() => tap({ url: resetPassword }));
  await wait(200);
  expect(navigate).toHaveBeenLastCalledWith('verification', { mode: 'resetPassword', oobCode: 'y' });
});
