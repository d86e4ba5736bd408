import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { Text } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { DrawerContentContext } from '@/components/drawer/DrawerContent';
import { Screen } from '@/components/drawer/Screen';
import { DateRangeModes } from '@/domain/constants';
import { NO_COMPANY } from '@/domain/records/company';
import { navigationRef, rootNavigation } from '@/services/navigation/navigationRef';
import { createStore } from '@/store/createStore';
import rootReducer from '@/store/rootReducer';
import { DrawerContent } from './DrawerContent';

const Stack = createNativeStackNavigator();
const Tabs = createBottomTabNavigator();
const initial = rootReducer(undefined, { type: 'SET_DEFAULT_TABS' });
const insets = { top: 0, bottom: 0, left: 0, right: 0 };

const Tab = () => <Screen title="Tab" />;
const Dashboard = () => (
  <Tabs.Navigator tabBar={() => null} screenOptions={{ headerShown: false }}>
    <Tabs.Screen name="chat" component={Tab} />
    <Tabs.Screen name="notifications" component={Tab} />
  </Tabs.Navigator>
);
const Companies = () => <Text>Companies</Text>;

function openDrawer(company: { owner: string }) {
  const store = createStore({
    ...initial,
    activeUser: { ...initial.activeUser, data: { ...initial.activeUser.data, id: 'ann' } },
    company: { ...initial.company, data: { ...NO_COMPANY, ...company, pin: 'pin', name: 'Larkfield' } },
  });
  render(
    <Provider store={store}>
      <SafeAreaInsetsContext value={insets}>
        <DrawerContentContext value={(props) => <DrawerContent {...props} />}>
          <NavigationContainer ref={navigationRef}>
            <Stack.Navigator screenOptions={{ headerShown: false }}>
              <Stack.Screen name="dashboard" component={Dashboard} />
              <Stack.Screen name="manage-companies" component={Companies} />
            </Stack.Navigator>
          </NavigationContainer>
        </DrawerContentContext>
      </SafeAreaInsetsContext>
    </Provider>,
  );
  fireEvent.click(screen.getByRole('button', { name: 'More' }));
  return store;
}

const currentRoute = () => navigationRef.getCurrentRoute()?.name;
const expectClosed = () => waitFor(() => expect(screen.queryByRole('navigation')).toBeNull());

test('an entry opens its tab and closes the drawer', async () => {
  openDrawer({ owner: 'ann' });
  fireEvent.click(screen.getByText('Notifications'));
  expect(currentRoute()).toBe('notifications');
  await expectClosed();
});

test('the range is chosen for all calendars', async () => {
  const store = openDrawer({ owner: 'ann' });
  fireEvent.click(screen.getByRole('radio', { name: 'Month', checked: false }));
  expect(store.getState().dates.dateRangeMode).toBe(DateRangeModes.monthly);
  await expectClosed();
});

test('the company has options for admins and leads everybody else to their companies', async () => {
  openDrawer({ owner: 'ann' });
  fireEvent.click(screen.getByText('Larkfield'));
  screen.getByText('Invite team');
  expect(currentRoute()).toBe('chat');
  cleanup();

  openDrawer({ owner: 'bob' });
  fireEvent.click(screen.getByText('Larkfield'));
  expect(currentRoute()).toBe('manage-companies');
});

test('a drawer that another screen covered is closed on the way back', async () => {
  openDrawer({ owner: 'ann' });
  act(() => rootNavigation.navigate('manage-companies'));
  act(() => rootNavigation.goBack());
  expect(currentRoute()).toBe('chat');
  await expectClosed();
});
