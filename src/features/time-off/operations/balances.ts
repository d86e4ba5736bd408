import { doc, getDocsFromServer, increment, orderBy, query, type Transaction, where } from 'firebase/firestore';
import { toPortions } from '@/domain/utils/collections';
import type { TimeOffBalanceHistoryEntry } from '@/domain/records/timeOff';
import { serverTime } from '@/services/firebase/serverTime';
import { saveOnline } from '@/services/server/saveOnline';
import { transact } from '@/services/server/transact';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { balancesOf, historyOf } from '../references';

/** Each person takes two writes, and a transaction holds 500. */
const MOST_PEOPLE = 200;

/**
 * Adds an amount to the balances of members. `grantId` names this adjustment: a second try with it, after a lost answer,
 * gives nobody the amount twice. Another amount needs another id.
 */
export async function updateBalances(
  pin: string,
  userIds: readonly string[],
  policyId: string,
  amount: number,
  datePeriod: string,
  grantId: string,
): Promise<void> {
  const entry = {
    type: 'grant',
    balance: amount,
    startDate: null,
    endDate: null,
    policy: policyId,
    datePeriod,
  } as const;
  const granted = { [datePeriod]: increment(amount) };
  for (const portion of toPortions(userIds, MOST_PEOPLE)) {
    const grant = async (transaction: Transaction) => {
      const entries = portion.map((userId) => doc(historyOf(pin, userId), grantId));
      const stored = await Promise.all(entries.map((reference) => transaction.get(reference)));
      portion.forEach((userId, index) => {
        const place = entries[index];
        if (!place || stored[index]?.exists()) return;
        transaction.set(doc(balancesOf(pin), userId), { [policyId]: { granted } }, { merge: true });
        transaction.set(place, { ...entry, timestamp: serverTime() });
      });
    };
    await saveOnline(() => transact(grant));
  }
}

/** Every change of a member's balance of a policy, newest first. */
export async function loadBalanceHistory(
  pin: string,
  policyId: string,
  userId: string,
): Promise<TimeOffBalanceHistoryEntry[]> {
  const entries = query(historyOf(pin, userId), where('policy', '==', policyId), orderBy('timestamp', 'desc'));
  const { docs } = await withTimeLimit(getDocsFromServer(entries));
  return docs.map((entry) => ({ ...entry.data(), id: entry.id }));
}
