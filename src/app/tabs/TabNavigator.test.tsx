import { createNavigationContainerRef, NavigationContainer, useRoute } from '@react-navigation/native';
import { act, fireEvent, screen } from '@testing-library/react';
import type { ComponentType } from 'react';
import { Provider } from 'react-redux';
import { renderInScreen } from '@/components/renderInScreen';
import { Text } from '@/components/text/Text';
import type { TabRoute, TabRoutes } from '@/services/navigation/routes';
import { createStore } from '@/store/createStore';
import { initial, seenBy } from '@/store/selectors/seenBy';
import { TabNavigator } from './TabNavigator';

const Page = () => <Text>{`screen ${useRoute().name}`}</Text>;
const screens: Record<TabRoute, ComponentType> = {
  notifications: Page,
  planner: Page,
  chat: Page,
  jobs: Page,
  employees: Page,
  clients: Page,
  invoices: Page,
  'file-folders': Page,
  'work-day-tasks': Page,
  'time-off': Page,
  'my-hours': Page,
  'export-timesheets': Page,
  'manage-pay-period': Page,
  more: Page,
  settings: Page,
};

test('the bar opens screens, follows other ways to them, and a withdrawn right closes one', () => {
  const tabBar = { ...initial.tabBar, employeeTabs: ['chat', 'clients', 'more'], employeeTabsChanged: true };
  const store = createStore(seenBy('zoe', { employeeAccess: { clients: 'edit' } }, { tabBar }));
  const navigation = createNavigationContainerRef<TabRoutes>();
  renderInScreen(
    <Provider store={store}>
      <NavigationContainer ref={navigation}>
        <TabNavigator screens={screens} />
      </NavigationContainer>
    </Provider>,
  );
  const shown = () => [
    navigation.getCurrentRoute()?.name,
    screen
      .getAllByRole('tab')
      .map((tab) => `${tab.textContent}${tab.getAttribute('aria-selected') === 'true' ? '!' : ''}`),
  ];
  expect(shown()).toEqual(['chat', ['CHAT!', 'Clients']]);
  expect(screen.queryByText('screen clients')).toBeNull();

  fireEvent.click(screen.getByRole('tab', { name: 'Clients' }));
  expect(shown()).toEqual(['clients', ['CHAT', 'Clients!']]);
  // The Tab key would find the buttons of the page behind.
  const isReachable = (text: string) => !screen.getByText(text).closest('[inert]');
  expect(['screen chat', 'screen clients'].map(isReachable)).toEqual([false, true]);
  act(() => navigation.navigate('settings'));
  expect(shown()).toEqual(['settings', ['CHAT', 'Clients']]);

  act(() => navigation.navigate('clients'));
  act(() => {
    store.dispatch({ type: 'COMPANY_UPDATE_REQUEST_SUCCESS', company: { employeeAccess: { clients: 'none' } } });
  });
  expect(shown()).toEqual(['settings', ['CHAT']]);
  expect(screen.queryByText('screen clients')).toBeNull();
});
