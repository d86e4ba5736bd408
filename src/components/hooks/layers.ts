import { useEffect } from 'react';
import { useUpdatedRef } from './hooks';

// On phones, sheets and dialogs lie over all screens, also over those that open later.

/** How each open one leaves, the topmost last. */
const layers: (() => void)[] = [];
/** Those that have yet to be left for the screen that waits. */
let leaving = new Set<() => void>();
let waiting: (() => void) | undefined;
let timer: ReturnType<typeof setTimeout> | undefined;

/** In which a sheet slides down, and what was typed in it reaches the form below. */
const CLOSING_TIME = 500;

/** `leave` may ask first; what has none stays until it is closed. */
export function useLayer(active: boolean, leave?: () => void): void {
  const latest = useUpdatedRef(leave);
  useEffect(() => {
    if (!active) return undefined;
    const layer = () => latest.current?.();
    layers.push(layer);
    return () => {
      layers.splice(layers.indexOf(layer), 1);
      clearTimeout(timer);
      if (waiting) timer = setTimeout(uncover, CLOSING_TIME);
    };
  }, [active, latest]);
}

/** Opens a screen once nothing lies over it. What does is left, from the top down; of several screens the last one counts. */
export function openUncovered(open: () => void): void {
  waiting = open;
  leaving = new Set(layers);
  uncover();
}

function uncover(): void {
  const top = layers.at(-1);
  if (top) {
    // Once: whoever answers a form's question with "Cancel" goes on in it.
    if (leaving.delete(top)) top();
    return;
  }
  const open = waiting;
  waiting = undefined;
  open?.();
}
