import { NavigationRouteContext } from '@react-navigation/native';
import { createContext, use, useMemo } from 'react';

/** Tells which routes are tabs. The app's tab catalogue gives it; until then none is. */
export const TabRoutesContext = createContext((_route: string): boolean => false);

/** The screen around is one of the tab screens. */
export function useIsTabRoute(): boolean {
  const isTabRoute = use(TabRoutesContext);
  const name = use(NavigationRouteContext)?.name;
  return useMemo(() => name !== undefined && isTabRoute(name), [isTabRoute, name]);
}
