import type { Transaction } from 'firebase/firestore';
import { isOffline } from '@/domain/utils/errors';
import { generateUid } from '@/domain/utils/ids';
import { pause } from '@/domain/utils/pause';
import { authentication } from '../firebase/auth';
import { addReceipt, readArrived } from './receipts';
import type { Try } from './recallTries';
import { saveOnline } from './saveOnline';
import { isRefusal, transact } from './transact';
import { isTimeout } from './withTimeLimit';

const AGAIN = { afterMs: 2000, withinMs: 60_000 };

/**
 * Runs a transaction, and tries it again after a lost answer, unless it has arrived: whoever is told of a failure that was none
 * enters the same once more.
 */
export async function saveSurely<Result>(work: (transaction: Transaction) => Promise<Result>): Promise<Result> {
  const end = Date.now() + AGAIN.withinMs;
  const name = generateUid();
  await authentication().authStateReady();
  const account = authentication().currentUser?.uid;
  let sent: Try<{ result: Result }>[] = [];
  const run = async (transaction: Transaction): Promise<Result> => {
    const arrived = await readArrived(transaction, sent);
    if (arrived) return arrived.result;
    const result = await work(transaction);
    addReceipt(transaction, name);
    sent = [{ name, edited: { result } }];
    return result;
  };
  for (let isSent = false; ; isSent = true) {
    try {
      return await saveOnline(() => transact(run));
    } catch (error) {
      const isFinal = isOffline(error) ? !isSent : isRefusal(error) && !isTimeout(error);
      if (isFinal || Date.now() > end) throw error;
      await pause(AGAIN.afterMs);
      // The next person at this device must not send it.
      if (authentication().currentUser?.uid !== account) throw error;
    }
  }
}
