import { useLayoutEffect } from 'react';

/** How soon, and how near in points, the second tap of a double tap follows. */
const DOUBLE_TAP = { time: 500, distance: 20 };

interface Press {
  x: number;
  y: number;
  /** In milliseconds. */
  time: number;
}

let last: Press = { x: 0, y: 0, time: -Infinity };
let lastPressedAt = 0;
let hasChanged = false;

/** When somebody has pressed anything, also a key. */
export const getLastPress = (): number => lastPressedAt;

export const notePress = (): void => void (lastPressedAt = Date.now());

/**
 * A screen, a dialog or a menu has opened or closed: the second tap of a double tap would press something else than the first.
 */
export function endDoubleTap(): void {
  hasChanged = true;
}

/** For what opens and closes within a screen. */
export function useEndOfDoubleTap(isOpen: boolean): void {
  // Before the next press can meet it.
  useLayoutEffect(() => {
    if (!isOpen) return undefined;
    endDoubleTap();
    return endDoubleTap;
  }, [isOpen]);
}

/** Whether something has opened or closed since the last press that counted began. */
export const isUnderNew = (): boolean => hasChanged;

/** Whether a press that begins is to be passed over. */
export function isStrayTap(press: Press): boolean {
  notePress();
  const isSecond =
    press.time - last.time < DOUBLE_TAP.time && Math.hypot(press.x - last.x, press.y - last.y) < DOUBLE_TAP.distance;
  if (isSecond && hasChanged) return true;
  last = press;
  hasChanged = false;
  return false;
}
