import { NavigationContext } from '@react-navigation/native';
import { use, useEffect } from 'react';
import { navigationRef, rootNavigation } from '@/services/navigation/navigationRef';
import { useUpdatedRef } from '../hooks/hooks';

/**
 * In the browser a dialog lies above all screens and would outlive its own. One that a screen renders closes when that
 * screen is left. One that a root provider renders closes when the browser's Back or Forward changes the screen; it
 * stays when the app moves on by itself, which may be what it tells of, unless `onAnyChange` is set.
 */
export function useCloseWithScreen(active: boolean, onClose?: () => void, onAnyChange = false): void {
  const navigation = use(NavigationContext);
  const latest = useUpdatedRef(onClose);
  useEffect(() => {
    if (!active) return;
    if (navigation) return navigation.addListener('blur', () => latest.current?.());

    let screen = onAnyChange ? screenInFront() : undefined;
    const noteScreen = () => (screen = screenInFront());
    // Captured, to be heard before the navigation follows the address.
    window.addEventListener('popstate', noteScreen, true);
    const stop = navigationRef.addListener('state', () => {
      if (screen === undefined || screen === screenInFront()) return;
      screen = undefined;
      latest.current?.();
    });
    return () => {
      window.removeEventListener('popstate', noteScreen, true);
      stop();
    };
  }, [active, navigation, latest, onAnyChange]);
}

function screenInFront(): string | undefined {
  const route = rootNavigation.getCurrentRoute();
  return route?.name === 'loading' ? undefined : route?.key;
}
