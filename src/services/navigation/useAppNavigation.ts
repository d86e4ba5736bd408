import { type NavigationProp, StackActions, useNavigation } from '@react-navigation/native';
import { useMemo } from 'react';
import { openRoute } from './openRoute';
import type { RouteArguments, RouteName, Routes } from './routes';

export interface AppNavigation {
  navigate: <Name extends RouteName>(...route: RouteArguments<Name>) => void;
  /** Puts the screen in the place of the current one. */
  replace: <Name extends RouteName>(...route: RouteArguments<Name>) => void;
  goBack: () => void;
  canGoBack: () => boolean;
  popToTop: () => void;
}

const wrapNavigation = (navigation: NavigationProp<Routes>): AppNavigation => ({
  navigate: (name, params?: object) => navigation.dispatch(openRoute(name, params)),
  replace: (name, params?: object) => navigation.dispatch(StackActions.replace(name, params)),
  goBack: () => navigation.goBack(),
  canGoBack: () => navigation.canGoBack(),
  popToTop: () => navigation.dispatch(StackActions.popToTop()),
});

/** How a screen, or a view in one, goes to other screens. */
export const useAppNavigation = (): AppNavigation => {
  const navigation = useNavigation<NavigationProp<Routes>>();
  return useMemo(() => wrapNavigation(navigation), [navigation]);
};
