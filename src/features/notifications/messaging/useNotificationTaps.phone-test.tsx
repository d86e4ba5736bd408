import { act, render, renderHook } from '@testing-library/react-native';
import { type ReactNode, useState } from 'react';
import { Provider } from 'react-redux';
import { SheetHost } from '@/components/dialogs/SheetHost';
import { SheetModal } from '@/components/sheets/SheetModal';
import { navigationRef, rootNavigation } from '@/services/navigation/navigationRef';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { getCompany } from '@/store/selectors';
import { seenBy } from '@/store/selectors/seenBy';
import { useNotificationTaps } from './useNotificationTaps';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('a tapped notice opens once the form above the screens is closed, which asks first, but not minutes later', async () => {
  jest.spyOn(navigationRef, 'isReady').mockReturnValue(true);
  const navigate = jest.spyOn(rootNavigation, 'navigate').mockReturnValue();
  const ask = jest.fn();
  let show = (_isOpen: boolean) => {};
  const close = () => show(false);
  function Form() {
    const [visible, setVisible] = useState(true);
    show = setVisible;
    return <SheetModal visible={visible} onRequestClose={close} onLeave={ask} />;
  }
  render(
    <SheetHost>
      <Form />
    </SheetHost>,
  );
  const store = createStore(seenBy('ann'));
  const activeUser = { id: 'ann', email: null, emailVerified: true };
  store.dispatch({ type: ActionTypes.FIREBASE_AUTH_ACTIVE, activeUser });
  store.dispatch({ type: ActionTypes.COMPANY_INVITES_SUCCESS, companyInvites: [] });
  store.dispatch({ type: ActionTypes.USERS_COMPANIES_LOADED, companies: { c: getCompany(store.getState()) } });
  store.dispatch({ type: ActionTypes.SET_COMPANY_ACTIVE, companyPin: 'c' });
  const wrapper = ({ children }: { children: ReactNode }) => <Provider store={store}>{children}</Provider>;
  const { result } = renderHook(useNotificationTaps, { wrapper });
  const after = async (step: () => void, wait = 600) => {
    act(step);
    for (const time of [wait, 100]) await act(() => jest.advanceTimersByTimeAsync(time));
    return [ask.mock.calls.length, navigate.mock.calls.length];
  };

  const data = { type: 'chat_message_received', chatId: 'pair' } as const;
  const tap = () => result.current({ id: 'n', title: '', message: '', data });
  expect(await after(tap)).toEqual([1, 0]);
  expect(await after(close)).toEqual([1, 1]);

  // Whoever has gone on in the form stays where they are after it.
  await after(() => show(true));
  expect(await after(tap, 60_000)).toEqual([2, 1]);
  expect(await after(close)).toEqual([2, 1]);
});
