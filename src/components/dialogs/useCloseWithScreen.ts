import { NavigationContext, type NavigationProp, type ParamListBase } from '@react-navigation/native';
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
    if (navigation) return whenLeft(navigation, () => latest.current?.());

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

/** Back may also stay on the screen and undo a step within it. */
function whenLeft(navigation: NavigationProp<ParamListBase>, onLeft: () => void): () => void {
  const countSteps = () => navigation.getState().history?.length ?? 0;
  const steps = countSteps();
  const stops = [
    navigation.addListener('blur', onLeft),
    navigation.addListener('state', () => navigation.isFocused() && countSteps() < steps && onLeft()),
  ];
  return () => stops.forEach((stop) => stop());
}

function screenInFront(): string | undefined {
  const route = rootNavigation.getCurrentRoute();
  return route?.name === 'loading' ? undefined : route?.key;
}
