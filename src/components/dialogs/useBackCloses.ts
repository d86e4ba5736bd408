import { useEffect } from 'react';
import { useUpdatedRef } from '../hooks/hooks';
import { useIsTopLayer } from '../hosts/ModalLayer';

/**
 * The browser's Back, which on a phone is a swipe, closes the topmost dialog instead of leaving its screen. Browsers that
 * cannot hold it leave, and the dialog closes with its screen.
 */
export function useBackCloses(active: boolean, onPress?: () => void): void {
  const latest = useUpdatedRef({ onPress, isTop: useIsTopLayer() });
  useEffect(() => {
    // Not in every browser that the types know.
    const navigation = window.navigation as Navigation | undefined;
    if (!active || !navigation) return;
    // No script can hold a step that leaves the app, so one within it is put before that.
    const before = navigation.entries()[(navigation.currentEntry?.index ?? 0) - 1];
    if (!before?.sameDocument) window.history.pushState(window.history.state, '');

    const hold = (event: NavigateEvent) => {
      const isBack =
        event.navigationType === 'traverse' && event.destination.index < (navigation.currentEntry?.index ?? 0);
      const { onPress: close, isTop } = latest.current;
      if (!isBack || !event.userInitiated || !event.cancelable || !close || !isTop()) return;
      event.preventDefault();
      close();
    };
    navigation.addEventListener('navigate', hold);
    return () => navigation.removeEventListener('navigate', hold);
  }, [active, latest]);
}
