import { setImmediate } from 'node:timers/promises';

const SLICE = 10;

let sliceBegan = 0;
let lastTurn = Promise.resolve();

/**
 * For long loops to await on every round: on one machine the databases share this thread, and their clients are waiting.
 * However many documents are being made, only one goes on in each turn of the event loop.
 */
export async function pace(): Promise<void> {
  if (performance.now() - sliceBegan < SLICE) return;
  lastTurn = lastTurn.then(() => setImmediate());
  await lastTurn;
  sliceBegan = performance.now();
}
