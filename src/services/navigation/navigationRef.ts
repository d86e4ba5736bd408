import { createNavigationContainerRef } from '@react-navigation/native';
import { openRoute } from './openRoute';
import type { RouteArguments, RouteName, Routes } from './routes';

/** The root container, for what is not a screen. It takes nothing until the container is ready. */
export const navigationRef = createNavigationContainerRef<Routes>();

/** Navigation from managers, notifications and links. Does nothing before the container is ready. */
export const rootNavigation = {
  navigate<Name extends RouteName>(...[name, params]: RouteArguments<Name>): void {
    if (navigationRef.isReady()) navigationRef.dispatch(openRoute(name, params));
  },
  goBack(): void {
    if (navigationRef.isReady() && navigationRef.canGoBack()) navigationRef.goBack();
  },
  getCurrentRoute: () => (navigationRef.isReady() ? navigationRef.getCurrentRoute() : undefined),
};
