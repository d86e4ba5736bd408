export type PaneMove = 'open' | 'close';

interface PaneMotion {
  /** 0 is closed, 1 open. */
  openAnimation: number;
  /** Of the finger, rightwards. */
  dragX: number;
  width: number;
}

/** Pixels a second. */
const FLICK_SPEED = 500;

/** The gap around the cards. */
export const spacingFor = (deviceWidth: number) => Math.max(10, Math.min(20, (14 * deviceWidth) / 1000));

/** How far the pane stands from its open place. */
export function dragPosition({ openAnimation, dragX, width }: PaneMotion): number {
  'worklet';
  return Math.min(width, Math.max(0, width * (1 - openAnimation) + dragX));
}

/** The progress at which a move begins, with the drag folded in. A pane that is there already or on its way takes none. */
export function moveStart(move: PaneMove, motion: PaneMotion): number | null {
  'worklet';
  const restsAtOtherEnd = move === 'open' ? motion.openAnimation <= 0 : motion.openAnimation >= 1;
  return restsAtOtherEnd ? 1 - dragPosition(motion) / motion.width : null;
}

/** A flick decides by its direction, a slow drag once it has gone a third of the way. */
export function moveOnRelease(velocityX: number, dragX: number, width: number): PaneMove | null {
  'worklet';
  if (Math.abs(velocityX) > FLICK_SPEED) return velocityX > 0 ? 'close' : 'open';
  if (Math.abs(dragX) > width / 3) return dragX > 0 ? 'close' : 'open';
  return null;
}
