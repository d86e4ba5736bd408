/** Milliseconds of a turn of the event loop in which nobody has anything to do. */
const IDLE_TURN = 0.05;
/** In milliseconds: enough for most requests of many steps. */
const LONGEST = 20;

/** For heavy work to await between two pieces: whoever else is busy goes on until they are done, or for a while. */
export function giveWay(): Promise<void> {
  const end = performance.now() + LONGEST;
  return new Promise((resolve) => {
    const pass = (before: number) => {
      const now = performance.now();
      if (now - before > IDLE_TURN && now < end) setImmediate(pass, now);
      else resolve();
    };
    setImmediate(pass, performance.now());
  });
}
