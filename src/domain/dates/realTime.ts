/** A smaller difference is the time that the server's answer was on its way. */
const TOLERANCE = 60_000;

let correction = 0;
/** The real time less that of a clock which nobody can set, and which may stand while the device sleeps. */
let steadyStart = 0;

/** The time now, in milliseconds. A device's own clock may be hours off: then that of the server counts, once it is known. */
export function realTime(): number {
  const time = Date.now();
  const isSetRight = correction !== 0 && Math.abs(time - steadyStart - performance.now()) < TOLERANCE;
  if (isSetRight) correction = 0;
  return time + correction;
}

/** Takes over by how much the device's clock is behind that of the server. */
export function correctClock(behind: number): void {
  correction = Math.abs(behind) < TOLERANCE ? 0 : behind;
  steadyStart = Date.now() + behind - performance.now();
}
