import type { NativeStackNavigationOptions } from '@react-navigation/native-stack';
import { Suspense, useEffect, useMemo } from 'react';
import { Platform } from 'react-native';
import { DeepLinking } from '@/app/links/DeepLinking';
import { lazyView } from '@/components/hosts/lazyView';
import { capitalize } from '@/domain/utils/format';
import { userIsDeveloper } from '@/domain/company/people';
import { t } from '@/i18n';
import { useTranslationsReady } from '@/i18n/withNamespaces';
import { navigationRef } from '@/services/navigation/navigationRef';
import type { StackRoutes } from '@/services/navigation/routes';
import { settings } from '@/settings';
import { useAppSelector } from '@/store/hooks';
import { getActiveUser, isOwner, isViewingAs, selectNavigationStack } from '@/store/selectors';
import { createRootStack } from './createRootStack';
import { layOutScreen } from './layOutScreen';
import { NativeStackHeader } from './NativeStackHeader';
import { getRouteGroups, type RouteEntry } from './routeGroups';
import { stackScreens } from './screens';
import { createBarsFollower } from './systemBars';
import { withTopRoute } from './topRoute';

const Stack = createRootStack<StackRoutes>();
const ViewAsBars = lazyView(() => import('@/features/developer/viewAs/ViewAsBars'), 'ViewAsBars');

/** The screens that can be reached now: they follow the sign-in and the company, no screen leads there by itself. */
export function AppNavigation() {
  const stack = useAppSelector(selectNavigationStack);
  const userId = useAppSelector((state) => getActiveUser(state).id);
  // A creation that failed leaves it set, since only its answer may have been lost.
  const welcomeOwner = useAppSelector((state) => state.company.welcomeOwner && isOwner(state));
  const isViewing = useAppSelector(isViewingAs);
  const hasTexts = useTranslationsReady();
  const isDeveloper = settings.TEST_APP || userIsDeveloper(userId, settings.DEVELOPER_IDS);
  const groups = useMemo(
    () => getRouteGroups(stack, { isWeb: Platform.OS === 'web', isDeveloper, welcomeOwner }),
    [stack, isDeveloper, welcomeOwner],
  );
  useEffect(followBars, []);
  if (!hasTexts) return null;
  return (
    <>
      <Stack.Navigator screenOptions={defaultOptions} screenLayout={layOutScreen} UNSTABLE_router={withTopRoute}>
        {groups.map(({ key, routes }, index) => (
          <Stack.Group key={index} navigationKey={key}>
            {routes.map((route) => (
              <Stack.Screen
                key={route.name}
                name={route.name}
                component={stackScreens[route.name]}
                options={({ route: { params } }) => getOptions(route, params)}
                // Another employee's planner lies over the first; the same one is returned to.
                getId={route.name === 'employee-planner' ? getEmployeeId : undefined}
              />
            ))}
          </Stack.Group>
        ))}
      </Stack.Navigator>
      <DeepLinking />
      <Suspense>{isViewing && <ViewAsBars />}</Suspense>
    </>
  );
}

const defaultOptions: NativeStackNavigationOptions = {
  title: 'Ovanto',
  header: NativeStackHeader,
  // From iOS 26 on, a swipe to the day before would leave the screen.
  fullScreenGestureEnabled: false,
};

function getOptions({ name, title, label, transparent }: RouteEntry, params?: object): NativeStackNavigationOptions {
  if (title === undefined && !label) return { headerShown: false };
  const given = name === 'files' && params && 'title' in params ? params.title : undefined;
  const text = typeof given === 'string' && given ? given : label || (title ? t(title) : '');
  return { headerTitle: name === 'customize-export' ? capitalize(text) : text, headerTransparent: transparent };
}

const getEmployeeId = ({ params }: { params?: object }): string | undefined =>
  params && 'employeeId' in params && typeof params.employeeId === 'string' ? params.employeeId : undefined;

function followBars(): () => void {
  const follow = createBarsFollower();
  const onChange = () => {
    const route = navigationRef.getCurrentRoute();
    if (route) follow(route.name);
  };
  return navigationRef.addListener('state', onChange);
}
