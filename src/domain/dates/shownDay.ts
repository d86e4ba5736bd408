import { HOUR_MS, toDay } from './dates';

/** By then, a shift that went past midnight is over, and the next one may be hours away. */
export const MORNING = 5 * HOUR_MS;

/** Also for somebody who has worked past midnight. */
export const isOver = (day: string): boolean => day < toDay(Date.now() - MORNING);

/**
 * Whether a day that somebody has chosen stays on show: until the next date. A night that ended after midnight has left the day
 * before on show, which makes way in the morning.
 */
export function isStillShown(chosenAt = 0): boolean {
  const now = Date.now();
  return [0, MORNING].every((start) => toDay(chosenAt - start) === toDay(now - start));
}

/** Nobody looks any more at what was shown so long ago: a shop's tablet is never closed. */
export const LEFT_AFTER = HOUR_MS;

/** Whether a past day makes way: whoever has looked at it in the morning comes back in the evening to enter hours of today. */
export const isLeftBehind = (day: string, usedAt: number): boolean => day < toDay() && Date.now() - usedAt > LEFT_AFTER;
