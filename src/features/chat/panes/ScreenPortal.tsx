import { NavigationContext, NavigationRouteContext } from '@react-navigation/native';
import { type ReactNode, use } from 'react';
import { Portal } from '@/components/hosts/Portal';

/** The portal host lies outside the navigation: this takes the screen's along. */
export function ScreenPortal({ children }: { children: ReactNode }) {
  const navigation = use(NavigationContext);
  const route = use(NavigationRouteContext);
  return (
    <Portal>
      <NavigationContext value={navigation}>
        <NavigationRouteContext value={route}>{children}</NavigationRouteContext>
      </NavigationContext>
    </Portal>
  );
}
