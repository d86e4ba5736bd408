import { useIsFocused, useNavigation, usePreventRemove } from '@react-navigation/native';
import { useEffect } from 'react';
import { Keyboard, Platform } from 'react-native';
import { useBackCloses } from '../dialogs/useBackCloses';
import { useBackPress } from '../hooks/useBackPress';
import { useUpdatedRef } from '../hooks/hooks';

/**
 * Lets a screen `ask` before it is left, where that is needed. Its own back button has to call `leave`, too, and its links
 * `leaveFor`.
 */
export function useAskToLeave(isNeeded: () => boolean, ask: (goBack: () => void) => void) {
  const navigation = useNavigation();
  const askNow = (goBack: () => void) => {
    Keyboard.dismiss();
    ask(goBack);
  };
  const leaveFor = (go: () => void) => (isNeeded() ? askNow(go) : go());
  const leave = () => leaveFor(navigation.goBack);
  const canGoBack = navigation.canGoBack();
  const isOpen = useIsFocused() && canGoBack;
  useBackCloses(isOpen, leave, isNeeded);
  useBackPress(isOpen, leave);
  // The app cannot ask when its tab is closed, nor hold Firefox's way back out of the page that was opened first.
  const latest = useUpdatedRef(isNeeded);
  useEffect(() => {
    if (Platform.OS !== 'web') return;
    const letBrowserAsk = (event: Event) => latest.current() && event.preventDefault();
    window.addEventListener('beforeunload', letBrowserAsk);
    return () => window.removeEventListener('beforeunload', letBrowserAsk);
  }, [latest]);
  // An iPhone's swipe is over when the app hears of it, so the screen is held from its last render on.
  usePreventRemove(Platform.OS !== 'web' && isNeeded(), ({ data: { action } }) => {
    const goOn = () => navigation.dispatch(action);
    // All else is the app's own step, such as the way back after a save.
    if (action.type === 'POP' && isNeeded()) askNow(goOn);
    else goOn();
  });
  return { leave, leaveFor, canGoBack };
}
