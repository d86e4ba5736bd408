import { giveWay } from '@/domain/utils/giveWay';
import { createPlaces } from '@/domain/utils/rota';

/**
 * Each document takes many megabytes while it is made, so there are two at a time, and one of a company. The mail that
 * carries it comes later: a slow mail server must not hold a place.
 */
export const makeInTurn = createPlaces(2);

const SLICE = 4;

let sliceBegan = 0;
let lastTurn = Promise.resolve();

/**
 * For long loops to await on every round: on one machine the databases share this thread, and their clients are waiting.
 * However many documents are being made, only one goes on in each turn of the event loop.
 */
export async function pace(): Promise<void> {
  if (performance.now() - sliceBegan < SLICE) return;
  lastTurn = lastTurn.then(giveWay);
  await lastTurn;
  sliceBegan = performance.now();
}
