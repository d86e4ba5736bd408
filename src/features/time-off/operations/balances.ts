import { doc, getDocsFromServer, increment, orderBy, query, type Transaction, where } from 'firebase/firestore';
import { toPortions } from '@/domain/utils/collections';
import type { TimeOffBalanceHistoryEntry } from '@/domain/records/timeOff';
import { serverTime } from '@/services/firebase/serverTime';
import { saveOnline } from '@/services/server/saveOnline';
import { transact } from '@/services/server/transact';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { balancesOf, historyOf } from '../references';

/** A transaction holds 500 writes: for each person two, and one for every earlier try that arrived. */
const MOST_PEOPLE = 100;

/** The last amount of each adjustment. A slower try that is still under way books it too, instead of its own. */
const wanted = new Map<string, number>();

/**
 * Adds an amount to the balances of members. `grantId` names this adjustment: another try with it, after a lost answer, books
 * only what its amount differs from what has arrived.
 */
export async function updateBalances(
  pin: string,
  userIds: readonly string[],
  policyId: string,
  amount: number,
  datePeriod: string,
  grantId: string,
): Promise<void> {
  const entry = { type: 'grant', startDate: null, endDate: null, policy: policyId, datePeriod } as const;
  for (const portion of toPortions(userIds, MOST_PEOPLE)) {
    const grant = async (transaction: Transaction) => {
      const places = await Promise.all(
        portion.map(async (userId) => ({ userId, ...(await findPlace(transaction, pin, userId, grantId)) })),
      );
      for (const { userId, place, booked } of places) {
        const balance = (wanted.get(grantId) ?? amount) - (booked ?? 0);
        if (balance === 0 && booked !== undefined) continue;
        const granted = { [datePeriod]: increment(balance) };
        transaction.set(doc(balancesOf(pin), userId), { [policyId]: { granted } }, { merge: true });
        transaction.set(place, { ...entry, balance, timestamp: serverTime() });
      }
    };
    await saveOnline(() => {
      wanted.set(grantId, amount);
      return transact(grant);
    });
  }
}

/** What an adjustment has already given a member, and where its next entry goes. Two tries that meet there follow one another. */
async function findPlace(transaction: Transaction, pin: string, userId: string, grantId: string) {
  let booked: number | undefined;
  for (let id = grantId; ; id += '_') {
    const place = doc(historyOf(pin, userId), id);
    const entry = (await transaction.get(place)).data();
    if (!entry) return { place, booked };
    booked = (booked ?? 0) + entry.balance;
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
