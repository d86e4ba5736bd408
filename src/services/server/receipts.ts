import type { Transaction } from 'firebase/firestore';
import { authentication } from '../firebase/auth';
import { documentOf } from '../firebase/firestore';
import type { Try } from './recallTries';

const KEPT = 64;
/** Devices of one person begin anywhere, so that they seldom write over one another. */
let next = Math.floor(Math.random() * KEPT);

/** The names of a user's latest saves. They outlive what was saved, and nobody else reads them. */
const ownReceipts = () => documentOf<Record<string, string>>(`Receipts/${authentication().currentUser?.uid}`);

/** Goes along with what a save writes: both arrive, or neither. */
export function addReceipt(transaction: Transaction, name: string): void {
  transaction.set(ownReceipts(), { [`save${next++ % KEPT}`]: name }, { merge: true });
}

/** What the latest of these tries that got through has written. */
export async function readArrived<Edited extends object>(
  transaction: Transaction,
  sent: readonly Try<Edited>[],
): Promise<Edited | undefined> {
  if (sent.length === 0) return undefined;
  const names = Object.values((await transaction.get(ownReceipts())).data() ?? {});
  return sent.findLast(({ name }) => names.includes(name))?.edited;
}
