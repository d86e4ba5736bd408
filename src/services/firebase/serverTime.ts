import { MINUTE_MS } from '@/domain/dates/dates';

let offset = 0;
/** The device's time less that of a clock which nobody can set, and which may stand while the device sleeps. */
let steadyStart = 0;

/** So far from the right time is a clock that somebody sets by hand. */
const SET_BY_HAND = 10 * MINUTE_MS;

/** The time of the server: a device's own clock may be days off. Known once this run of the app has been connected. */
export function serverTime(): number {
  const time = Date.now();
  const moved = time - performance.now() - steadyStart;
  const offsetIfSet = offset - moved;
  // A sleep moves a clock on, too, but never back, and hardly ever to the right time.
  const isSet = moved < 0 || (Math.abs(offset) > MINUTE_MS && Math.abs(offsetIfSet) < SET_BY_HAND);
  return Math.round(time + (isSet ? offsetIfSet : offset));
}

/** Takes what the server tells when a connection begins: by how much the device's clock is behind its own. */
export function setServerOffset(behind: number): void {
  offset = behind;
  steadyStart = Date.now() - performance.now();
}
