import { MINUTE_MS } from '@/domain/dates/dates';

let offset = 0;
/** The device's time less that of a clock which nobody can set, and which may stand while the device sleeps. */
let steadyStart = 0;

/** Somebody who sets a clock by hand is at most so far off. */
const SET_BY_HAND = 10 * MINUTE_MS;

/** The time of the server: a device's own clock may be days off. Known once this run of the app has been connected. */
export function serverTime(): number {
  const time = Date.now();
  const moved = time - performance.now() - steadyStart;
  const offsetIfSet = offset - moved;
  // A sleep moves a clock on, too, but never back, and hardly ever to the right time.
  const isSet = moved < 0 || Math.abs(offsetIfSet) < Math.min(SET_BY_HAND, Math.abs(offset) / 4);
  return Math.round(time + (isSet ? offsetIfSet : offset));
}

/**
 * For the date of a new record, which the rules refuse when it is yet to come. A clock that was set since the last connection may
 * be right where the server's time is no longer known.
 */
export const timeOfCreation = (): number => Math.min(Date.now(), serverTime());

/** Takes what the server tells when a connection begins: by how much the device's clock is behind its own. */
export function setServerOffset(behind: number): void {
  offset = behind;
  steadyStart = Date.now() - performance.now();
}
