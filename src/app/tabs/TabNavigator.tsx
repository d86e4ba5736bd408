import { type BottomTabNavigationOptions, createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { useIsFocused } from '@react-navigation/native';
import type { ComponentType, ReactElement } from 'react';
import { Platform } from 'react-native';
import { layOutScreen } from '@/app/navigation/layOutScreen';
import { Page } from '@/app/navigation/Page';
import { withParamSteps } from '@/services/navigation/paramSteps';
import type { TabRoute, TabRoutes } from '@/services/navigation/routes';
import { useAppSelector } from '@/store/hooks';
import { selectAllTabs, selectTabs } from './selectors';
import { TabBar } from './TabBar';

const Tab = createBottomTabNavigator<TabRoutes>();
const isWeb = Platform.OS === 'web';

/** The dashboard: a screen for each tab the member may open, and the bar. */
export function TabNavigator({ screens }: { screens: Record<TabRoute, ComponentType> }) {
  const routes = useAppSelector(selectAllTabs);
  const first = useAppSelector((state) => selectTabs(state)[0]);
  return (
    <Tab.Navigator
      initialRouteName={routes.find((route) => route === first)}
      backBehavior={isWeb ? 'fullHistory' : 'firstRoute'}
      UNSTABLE_router={isWeb ? withParamSteps : undefined}
      screenOptions={options}
      screenLayout={layOutTab}
      tabBar={({ state, navigation }) => <TabBar state={state} navigation={navigation} />}
    >
      {routes.map((route) => (
        <Tab.Screen key={route} name={route} component={screens[route]} />
      ))}
    </Tab.Navigator>
  );
}

const layOutTab = (screen: { children: ReactElement }) => <TabPage>{layOutScreen(screen)}</TabPage>;

const TabPage = ({ children }: { children: ReactElement }) => <Page isInFront={useIsFocused()}>{children}</Page>;

const options: BottomTabNavigationOptions = {
  headerShown: false,
  title: 'Ovanto',
  tabBarPosition: isWeb ? 'top' : 'bottom',
};
