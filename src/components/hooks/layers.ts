import { type RefObject, useEffect } from 'react';
import { useUpdatedRef } from './hooks';

// On phones, sheets and dialogs lie over all screens, also over those that open later.

type Layer = RefObject<(() => void) | undefined>;

/** The open ones, the topmost last. */
const layers: Layer[] = [];
/** Those that have yet to be left for the screen that waits. */
let leaving = new Set<Layer>();
let waiting: (() => void) | undefined;
let waitingSince = 0;
let timer: ReturnType<typeof setTimeout> | undefined;

/** In which a sheet slides down, and what was typed in it reaches the form below. */
const CLOSING_TIME = 500;

/** How long a screen waits: whoever goes on in a form no longer expects another one. */
const PATIENCE = 15_000;

/** `leave` loses nothing, or asks first; what has none stays until it is closed. */
export function useLayer(active: boolean, leave?: () => void): void {
  const layer = useUpdatedRef(leave);
  useEffect(() => {
    if (!active) return undefined;
    layers.push(layer);
    return () => {
      layers.splice(layers.indexOf(layer), 1);
      clearTimeout(timer);
      if (waiting) timer = setTimeout(uncover, CLOSING_TIME);
    };
  }, [active, layer]);
}

/**
 * Opens a screen once nothing lies over it. What does is left from the top down, but only when all of it can be: else the
 * screen waits, for a while. Of several the last one counts.
 */
export function openUncovered(open: () => void): void {
  waiting = open;
  waitingSince = Date.now();
  leaving = new Set(layers.every(({ current }) => current) ? layers : []);
  uncover();
}

function uncover(): void {
  const top = layers.at(-1);
  if (top) {
    // Once: whoever answers a form's question with "Cancel" goes on in it.
    if (leaving.delete(top)) top.current?.();
    return;
  }
  const open = waiting;
  waiting = undefined;
  if (Date.now() - waitingSince < PATIENCE) open?.();
}
