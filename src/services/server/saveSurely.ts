import type { Transaction } from 'firebase/firestore';
import { isOffline } from '@/domain/utils/errors';
import { pause } from '@/domain/utils/pause';
import { saveOnline } from './saveOnline';
import { isRefusal, transact } from './transact';
import { isTimeout } from './withTimeLimit';

const AGAIN = { afterMs: 2000, withinMs: 30_000 };

/**
 * For a transaction that changes nothing when it comes twice. It is tried again after a lost answer: who is told of a failure
 * that was none enters the same once more.
 */
export async function saveSurely<Result>(work: (transaction: Transaction) => Promise<Result>): Promise<Result> {
  const end = Date.now() + AGAIN.withinMs;
  for (let isSent = false; ; isSent = true) {
    try {
      return await saveOnline(() => transact(work));
    } catch (error) {
      const isAnswered = isOffline(error) ? !isSent : isRefusal(error) && !isTimeout(error);
      if (isAnswered || Date.now() > end) throw error;
      await pause(AGAIN.afterMs);
    }
  }
}
