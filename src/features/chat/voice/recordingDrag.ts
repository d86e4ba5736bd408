/** Over the text field: leftwards, or rightwards where the button stands at the left. */
export const CANCEL_DIST = 100;
/** Upwards: the held button's own height and a gap. */
export const LOCK_DIST = 49.5 + 16;

export interface Drag {
  directionLock: 'x' | 'y' | null;
  /** Once it is set, the finger has no more to say. */
  outcome: 'discard' | 'lock' | null;
}

export const NO_DRAG: Drag = { directionLock: null, outcome: null };

/** A drag keeps to the direction in which it began, until the finger is back at its start. */
export function followDrag(drag: Drag, dx: number, dy: number): Drag {
  'worklet';
  if (drag.outcome) return drag;
  let lock = drag.directionLock;
  if ((lock === 'x' && dx >= 0) || (lock === 'y' && dy >= 0)) lock = null;
  if (!lock && dx < 0 && dx < dy) lock = 'x';
  if (!lock && dy < 0 && dy < dx) lock = 'y';
  if (lock === 'x' && dx <= -CANCEL_DIST) return { directionLock: lock, outcome: 'discard' };
  return { directionLock: lock, outcome: lock === 'y' && dy <= -LOCK_DIST ? 'lock' : null };
}
