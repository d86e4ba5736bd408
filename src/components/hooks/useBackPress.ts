import { createContext, use, useCallback, useEffect, useRef } from 'react';
import { BackHandler } from 'react-native';
import { useUpdatedRef } from './hooks';

type Listen = (onPress: () => void) => () => void;

/** Android tells the latest of all that listen. */
const listenToApp: Listen = (onPress) => {
  const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
    onPress();
    return true;
  });
  return () => subscription.remove();
};

/** A window above the app hears of the back button alone and passes it on to what is open inside. */
export const BackPressContext = createContext<Listen>(listenToApp);

/** Takes Android's back button for itself while it is active; what opened later comes first. */
export function useBackPress(active: boolean, onPress: () => void): void {
  const listen = use(BackPressContext);
  const latest = useUpdatedRef(onPress);
  useEffect(() => (active ? listen(() => latest.current()) : undefined), [active, listen, latest]);
}

/** For a window: what it offers to its content, and what it does with a press that nobody inside takes. */
export function useWindowBackPress(onPress?: () => void) {
  const listeners = useRef<(() => void)[]>([]);
  const listen = useCallback<Listen>((listener) => {
    listeners.current.push(listener);
    return () => {
      listeners.current = listeners.current.filter((other) => other !== listener);
    };
  }, []);
  const press = () => (listeners.current.at(-1) ?? onPress)?.();
  return { listen, press };
}
