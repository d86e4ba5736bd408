import type { Size } from '../theme/dimensions';
import { MAX_CURSOR_MODAL_WIDTH, spacing } from '../theme';

export interface Point {
  x: number;
  y: number;
}

interface MenuPlace {
  top?: number;
  bottom?: number;
  left?: number;
  right?: number;
  width: number;
  maxHeight: number;
}

const EDGE = spacing('lg');
/** Keeps the menu from lying under the pointer. */
const GAP = 5;

/** Where a menu opens: from the pointer towards the larger part of the window, which it never leaves. */
export function menuPlace({ x, y }: Point, window: Size): MenuPlace {
  const width = Math.min(MAX_CURSOR_MODAL_WIDTH, window.width - 2 * EDGE);
  const below = window.height - y;
  const place = y > window.height / 2 ? { bottom: below, maxHeight: y - EDGE } : { top: y, maxHeight: below - EDGE };
  // A window with no room to choose from has it in the middle.
  if (width < MAX_CURSOR_MODAL_WIDTH) return { ...place, width };
  const furthest = window.width - width - EDGE;
  return x > window.width / 2
    ? { ...place, width, right: Math.min(window.width - x, furthest) }
    : { ...place, width, left: Math.min(x + GAP, furthest) };
}
