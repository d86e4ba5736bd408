/** The way a list scrolls until the headers above it are folded: more than they are high, so that no gap opens. */
export const FOLD_DISTANCE = 210;

// A worklet can only call worklets that stand above it.
/** Near the list's start the headers still cover the room that is kept for them. */
function leastShown(offset: number): number {
  'worklet';
  return Math.max(1 - offset / FOLD_DISTANCE, 0);
}

/** How far headers show (1 whole, 0 folded) after the list below moved from one offset to another. */
export function foldHeaders(shown: number, offset: number, previousOffset: number): number {
  'worklet';
  const moved = Math.max(offset, 0) - Math.max(previousOffset, 0);
  const next = shown - moved / FOLD_DISTANCE;
  return Math.min(Math.max(next, leastShown(offset)), 1);
}

/** Where half-folded headers come to rest. */
export function settleHeaders(shown: number, offset: number): number {
  'worklet';
  return shown < 0.5 && leastShown(offset) === 0 ? 0 : 1;
}
