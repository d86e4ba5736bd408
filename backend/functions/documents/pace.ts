import { setImmediate } from 'node:timers/promises';

const SLICE = 10;

let lastPause = 0;

/** For long loops to await on every round: on one machine the databases share this thread, and their clients are waiting. */
export async function pace(): Promise<void> {
  if (performance.now() - lastPause < SLICE) return;
  await setImmediate();
  lastPause = performance.now();
}
