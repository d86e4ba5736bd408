import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { setStringAsync } from 'expo-clipboard';
import type { ComponentType } from 'react';
import { Linking } from 'react-native';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertProvider } from '@/components/dialogs/AlertProvider';
import { ToastProvider } from '@/components/feedback/toast';
import { renderInScreen } from '@/components/renderInScreen';
import { buildDefaultWorkDay } from '@/domain/workDays/defaultWorkDay';
import { updateCompany } from '@/features/account';
import { deAuth } from '@/features/account/operations/signOut';
import { navigationRef } from '@/services/navigation/navigationRef';
import { fetchRemoteConfig } from '@/services/firebase/remoteConfig';
import { settings } from '@/settings';
import { createStore } from '@/store/createStore';
import type { AppDispatch } from '@/store/dispatch';
import type { RootState } from '@/store/rootReducer';
import { initial, seenBy } from '@/store/selectors/seenBy';
import { AdvancedSettingsScreen } from './AdvancedSettingsScreen';
import { MoreScreen } from './MoreScreen';
import { SettingsScreen } from './SettingsScreen';
import { SupportScreen } from './SupportScreen';

vi.mock('@/features/account', () => ({
  setGpsSetting: (enabled: boolean) => async (dispatch: AppDispatch) =>
    void dispatch({ type: 'SET_GPS_SETTING_SUCCESS', enabled }),
  updateCompany: vi.fn(() => async () => {}),
  updateCompanyFeature: vi.fn(),
}));
vi.mock('@/features/account/operations/signOut', () => ({ deAuth: vi.fn() }));
vi.mock('@/services/firebase/remoteConfig', () => ({
  getInstallationToken: async () => 'token',
  fetchRemoteConfig: vi.fn(async () => true),
}));
vi.mock('expo-clipboard', () => ({ setStringAsync: vi.fn(async () => true) }));

const Stack = createNativeStackNavigator();

function open(Screen: ComponentType, state: RootState = initial) {
  const store = createStore(state);
  renderInScreen(
    <Provider store={store}>
      <ToastProvider>
        <AlertProvider>
          <NavigationContainer ref={navigationRef}>
            <Stack.Navigator screenOptions={{ headerShown: false }}>
              <Stack.Screen name="opened" component={Screen} />
              <Stack.Screen name="manage-companies" component={() => null} />
            </Stack.Navigator>
          </NavigationContainer>
        </AlertProvider>
      </ToastProvider>
    </Provider>,
  );
  return store;
}
const press = (text: string) => fireEvent.click(screen.getByText(text));

test('an admin changes what all members share, and learns when it could not be stored', async () => {
  vi.mocked(updateCompany).mockReturnValueOnce(() => Promise.reject(new Error('offline')));
  const store = open(SettingsScreen, seenBy('ann', { locationEnabled: true, locale: 'us' }));
  const gps = screen.getByRole('switch', { name: /GPS/, checked: true });
  fireEvent.click(gps);
  expect(store.getState().company.data.locationEnabled).toBe(false);
  expect(gps.getAttribute('aria-checked')).toBe('false');

  press('Localization');
  fireEvent.click(await screen.findByText('Done'));
  expect(updateCompany).toHaveBeenCalledWith({ locale: 'US', currencyCode: 'USD' });
  await screen.findByText('Network error. Please try again');
});

test('a member without rights sees only their own settings, and is asked before the sign-out', async () => {
  open(SettingsScreen, seenBy('zoe'));
  const titles = screen.getAllByRole('heading').map(({ textContent }) => textContent);
  expect(titles).toEqual(['Settings', 'Account', 'Support']);
  const signOut = screen.getByRole('button', { name: 'Logout' });
  fireEvent.click(signOut);
  fireEvent.click(await screen.findByText('No'));
  await waitFor(() => expect(screen.queryByText('No')).toBeNull());
  expect(deAuth).not.toHaveBeenCalled();
  fireEvent.click(signOut);
  fireEvent.click(await screen.findByText('Yes'));
  expect(deAuth).toHaveBeenCalledTimes(1);
});

test('whoever logs out while hours wait on the device reads so first', async () => {
  const workDay = { ...buildDefaultWorkDay('c', 'zoe', '2024-03-05', 'zoe'), offline: true };
  const workDays = { ...initial.workDays, unsent: { replaced: [], waiting: [workDay] } };
  open(SettingsScreen, seenBy('zoe', {}, { workDays }));
  press('Logout');
  await screen.findByText(/^Some hours have not been sent yet/);
});

test('more lists the tabs that are not on the bar, with what waits there', () => {
  const notice = { title: '', body: '', timestamp: 0, data: {}, company: 'c', userIds: ['zoe'] };
  const unread = ['1', '2'].map((id) => ({ ...notice, id }));
  open(MoreScreen, seenBy('zoe', { version: '4' }, { notifications: { ...initial.notifications, unread } }));
  const rows = screen.getAllByRole('button').map(({ textContent }) => textContent);
  expect(rows).toEqual(expect.arrayContaining(['Notifications2', 'Time Off', 'Settings']));
  expect(rows).not.toContain('Chat');
  expect(rows.at(-1)).toBe('Settings');
});

test('a run of quick presses on the installation copies its token once and fetches the configuration once', async () => {
  vi.useFakeTimers();
  open(AdvancedSettingsScreen);
  await act(async () => {});
  const pressTimes = (times: number) => {
    for (let count = 0; count < times; count++) {
      vi.advanceTimersByTime(1100);
      press('Installation');
    }
  };
  pressTimes(10);
  expect(fetchRemoteConfig).not.toHaveBeenCalled();
  pressTimes(3);
  expect(fetchRemoteConfig).toHaveBeenCalledTimes(1);
  expect(vi.mocked(setStringAsync).mock.calls).toEqual([['token']]);
  vi.useRealTimers();
});

test('without a mail app, people learn where to write', async () => {
  vi.spyOn(settings, 'SUPPORT_EMAIL', 'get').mockReturnValue('help@ovanto.test');
  vi.spyOn(Linking, 'openURL').mockRejectedValue(new Error('no app'));
  open(SupportScreen);
  press('Contact Us');
  await waitFor(() => screen.getByText('Unable to send email'));
});
