import { useEffect, useRef } from 'react';
import { useUpdatedRef } from '../hooks/hooks';
import { useIsTopLayer } from './ModalLayer';

/** What is chosen already gives the key to its dialog. */
const CHOSEN = '[data-enter="dialog"]';

/** Controls that answer keys themselves. */
const CONTROLS =
  'button, a, textarea, select, [contenteditable], [role="button"], [role="checkbox"], [role="menuitem"], [role="tab"], [tabindex="0"]:not(input)';

/**
 * Calls back when the key is released anywhere in the page, for the topmost dialog only. The press must have begun
 * here: the key that opened a dialog does not confirm it, nor does one that ends a composed word.
 */
export function useKeyPress(key: string, onPress: () => void): void {
  const latest = useUpdatedRef({ onPress, isTop: useIsTopLayer() });
  const watched = useRef(key);

  useEffect(() => {
    let begun = false;
    const down = (event: KeyboardEvent) => {
      if (event.key !== watched.current) return;
      // A key that is held down repeats itself, also into what it has opened or chosen.
      if (!event.repeat) begun = !isComposing(event) && latest.current.isTop() && !hasOwnUse(event);
      if (begun && isWithin(event, CHOSEN)) {
        event.preventDefault();
        event.stopPropagation();
      }
    };
    const up = (event: KeyboardEvent) => {
      if (event.key !== watched.current || !begun) return;
      begun = false;
      if (latest.current.isTop()) latest.current.onPress();
    };
    // Fields keep their keys from rising to the page, so they are heard on their way down.
    document.addEventListener('keydown', down, true);
    document.addEventListener('keyup', up, true);
    return () => {
      document.removeEventListener('keydown', down, true);
      document.removeEventListener('keyup', up, true);
    };
  }, [latest]);
}

/** An input method reports its keys with the code 229. */
const isComposing = (event: KeyboardEvent): boolean => event.isComposing || event.keyCode === 229;

const hasOwnUse = (event: KeyboardEvent): boolean => isWithin(event, CONTROLS) && !isWithin(event, CHOSEN);

const isWithin = ({ target }: KeyboardEvent, selector: string): boolean =>
  target instanceof Element && target.closest(selector) !== null;
