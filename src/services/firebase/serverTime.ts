import { MINUTE_MS } from '@/domain/dates/dates';

let offset = 0;
/** The device's time less that of a clock which nobody can set, and which may stand while the device sleeps. */
let steadyStart = 0;

/** The time of the server: a device's own clock may be days off. Known once this run of the app has been connected. */
export function serverTime(): number {
  const time = Date.now();
  const offsetIfSet = offset - (time - performance.now() - steadyStart);
  const isSetRight = Math.abs(offset) > MINUTE_MS && Math.abs(offsetIfSet) < MINUTE_MS;
  return isSetRight ? time : time + offset;
}

/** Takes what the server tells when a connection begins: by how much the device's clock is behind its own. */
export function setServerOffset(behind: number): void {
  offset = behind;
  steadyStart = Date.now() - performance.now();
}
