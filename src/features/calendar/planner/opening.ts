const FLICK_SPEED = 200;
const DRAG_DISTANCE = 40;

/** Whether the calendar is open once a drag is let go. A flick counts before the distance. */
export function opensOnRelease(dragY: number, velocityY: number, wasOpen: boolean): boolean {
  'worklet';
  if (Math.abs(velocityY) > FLICK_SPEED) return velocityY > 0;
  return Math.abs(dragY) > DRAG_DISTANCE ? dragY > 0 : wasOpen;
}

/** The height of the calendar's body, `open` running from 0 to 1. */
export function getBodyHeight(open: number, dragY: number, minHeight: number, maxHeight: number): number {
  'worklet';
  return Math.min(maxHeight, Math.max(minHeight, minHeight + open * (maxHeight - minHeight) + dragY));
}

/** How far a body of that height stands open, 0 to 1. One that cannot grow is closed. */
export function getOpenShare(height: number, minHeight: number, maxHeight: number): number {
  'worklet';
  return maxHeight > minHeight ? Math.min(1, Math.max(0, (height - minHeight) / (maxHeight - minHeight))) : 0;
}
