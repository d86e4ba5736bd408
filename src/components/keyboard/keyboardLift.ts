export interface KeyboardOverlap {
  keyboardHeight: number;
  viewHeight: number;
  /** The view's top edge in the window while it is not lifted. */
  viewTop: number;
  windowHeight: number;
  /** Added to the room below the view; a negative one keeps a gap over the keyboard. */
  scrollOffset: number;
  /** The highest line that the view's top may reach. */
  minY: number;
}

/** How far a view moves up so that the keyboard does not cover it. */
export function calcOverlap(overlap: KeyboardOverlap): number {
  'worklet';
  const { viewTop, minY } = overlap;
  const room = overlap.windowHeight - (viewTop + overlap.viewHeight);
  const covered = overlap.keyboardHeight - (room + overlap.scrollOffset);
  return Math.max(0, Math.min(covered, viewTop - minY));
}
