import { useEffect } from 'react';
import { useUpdatedRef } from '../hooks/hooks';
import { useIsTopLayer } from '../hosts/ModalLayer';
import { addSpareStep, isOwnStep, undoStep } from './historySteps';

/**
 * The browser's Back, which on a phone is a swipe, closes the topmost dialog instead of leaving its screen. One that cannot
 * be closed stays, until a second Back. Browsers that cannot hold it leave, and the dialog closes with its screen. A page
 * holds it only while it `isNeeded`, as for a question about what was typed.
 */
export function useBackCloses(active: boolean, onPress?: () => void, isNeeded = () => true): void {
  const latest = useUpdatedRef({ onPress, isNeeded, isTop: useIsTopLayer() });
  useEffect(() => {
    // Not in every browser that the types know.
    const navigation = window.navigation as Navigation | undefined;
    if (!active || !navigation) return;
    addSpareStep(navigation);

    const close = () => latest.current.onPress?.();
    const hold = (event: NavigateEvent) => {
      const isBack =
        event.navigationType === 'traverse' && event.destination.index < (navigation.currentEntry?.index ?? 0);
      const { onPress, isNeeded, isTop } = latest.current;
      if (!isBack || isOwnStep() || !isTop() || !isNeeded()) return;
      if (event.cancelable) {
        event.preventDefault();
        close();
      } else if (onPress && event.destination.sameDocument) {
        // Browsers let no script hold a second step without a touch since the first.
        undoStep(navigation, close);
      }
    };
    navigation.addEventListener('navigate', hold);
    return () => navigation.removeEventListener('navigate', hold);
  }, [active, latest]);
}
