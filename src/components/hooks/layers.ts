import { useEffect } from 'react';
import { useUpdatedRef } from './hooks';

// On phones, sheets and dialogs lie over all screens, also over those that open later.

/** How each open one leaves, the topmost last. */
const layers: (() => void)[] = [];
let waiting: (() => void) | undefined;
let timer: ReturnType<typeof setTimeout> | undefined;

/** In which a sheet slides down, and what was typed in it reaches the form below. */
const CLOSING_TIME = 500;

/** `leave` does what the back button does: close, ask first, or nothing. */
export function useLayer(active: boolean, leave?: () => void): void {
  const latest = useUpdatedRef(leave);
  useEffect(() => {
    if (!active) return undefined;
    const layer = () => latest.current?.();
    // Whoever opens something over a form has stayed in it.
    if (layers.length > 0) waiting = undefined;
    layers.push(layer);
    return () => {
      layers.splice(layers.indexOf(layer), 1);
      clearTimeout(timer);
      if (waiting) timer = setTimeout(uncover, CLOSING_TIME);
    };
  }, [active, latest]);
}

/** Opens a screen once nothing lies over it: what does is left first, from the top down. Of several screens the last one counts. */
export function openUncovered(open: () => void): void {
  waiting = open;
  uncover();
}

function uncover(): void {
  const open = waiting;
  const leave = layers.at(-1);
  if (!open) return;
  if (leave) return leave();
  waiting = undefined;
  open();
}
