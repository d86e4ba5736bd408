import type { TotalsData } from '@/domain/records/totals';
import { addDays } from '@/domain/dates/dates';
import { buildWorkDayTotalsCacheHash } from '@/domain/totals/cacheHash';
import { createPlaces } from '@/domain/utils/rota';
import { refusal } from '../shared/callers';
import { collection, firestore, isFailure } from '../shared/firebase';
import { inTurns } from '../shared/turns';
import { calculateTotals, type TotalsRequest } from './calculate';
import { codeVersion } from './codeVersion';
import { compactTotals, withoutCosts } from './storedTotals';

/** Totals that somebody has asked for. While there is such a document, its totals are kept up to date. */
interface Asked extends TotalsRequest {
  askedAt: number;
  /** When the run began that wrote the totals; missing while there are none. */
  calculatedAt?: number;
  /** That of the code by which they were worked out: an update may have changed a rule of pay since. */
  version?: string;
}

/** An open planner asks again after this time. */
const KEPT_FOR = 30 * 60_000;

export const askedOf = (pin: string) => collection<Asked>(`CacheData/${pin}/WorkDayTotalsAsked`);

const documentsOf = (pin: string, hash: string) => ({
  asked: askedOf(pin).doc(hash),
  totals: collection<TotalsData>(`CacheData/${pin}/WorkDayTotals`).doc(hash),
  hours: collection<TotalsData>(`CacheData/${pin}/WorkDayHours`).doc(hash),
});

/** Leaves totals that are there as they are: changes renew them. */
export async function provideTotals(request: TotalsRequest): Promise<void> {
  const hash = buildWorkDayTotalsCacheHash(request);
  const { asked } = documentsOf(request.companyPin, hash);
  await asked.set({ ...request, askedAt: Date.now() }, { merge: true });
  if ((await asked.get()).data()?.version !== codeVersion) await writeTotals(request);
}

/** The days on which something has changed, or everything. */
export async function renewTotals(pin: string, days: readonly string[] | 'all'): Promise<void> {
  for (const document of (await askedOf(pin).get()).docs) {
    const asked = document.data();
    // The hours of a week's first days decide about the overtime of the others.
    const first = addDays(asked.start, -6);
    const isChanged = days === 'all' || days.some((day) => day >= first && day <= asked.end);
    if (!isChanged && asked.version === codeVersion) continue;
    if (asked.askedAt > Date.now() - KEPT_FOR) await writeTotals(asked).catch(unlessFull);
    else await deleteTotals(pin, document.id);
  }
}

/** Totals at which nobody looks any more, and those of before an update. */
export async function deleteOldTotals(): Promise<void> {
  for (const { id: pin } of await firestore.collection('CacheData').listDocuments()) {
    for (const document of (await askedOf(pin).get()).docs) {
      const { askedAt, calculatedAt, version } = document.data();
      const isOutdated = calculatedAt !== undefined && version !== codeVersion;
      if (isOutdated || askedAt < Date.now() - KEPT_FOR) await deleteTotals(pin, document.id);
    }
  }
}

async function deleteTotals(pin: string, hash: string): Promise<void> {
  const batch = firestore.batch();
  for (const document of Object.values(documentsOf(pin, hash))) batch.delete(document);
  await batch.commit();
}

/** Of each company one after another: a client may ask for hundreds at once. No company waits for others. */
const oneByOne = createPlaces(Infinity);

const FAILED_PRECONDITION = 9;
const FULL = 'server-full';

function unlessFull(error: unknown): void {
  if (!(error instanceof Error && error.message === FULL)) throw error;
}

const writeTotals = inTurns<TotalsRequest>(buildWorkDayTotalsCacheHash, async ([request]) => {
  let calculatedAt = 0;
  const result = await oneByOne(request.companyPin, () => {
    calculatedAt = Date.now();
    return calculateTotals(request);
  });
  if (!result) return;
  const hash = buildWorkDayTotalsCacheHash(request);
  const { asked, totals, hours } = documentsOf(request.companyPin, hash);
  const write = firestore.runTransaction(async (transaction) => {
    const current = (await transaction.get(asked)).data();
    // The company is being deleted.
    if (!current) return;
    // Another process may have begun later and been faster. What lies ahead is from a clock that was wrong.
    const { calculatedAt: other = 0 } = current;
    if (other > calculatedAt && other <= Date.now()) return;
    transaction.set(totals, compactTotals(result.totals));
    transaction.set(hours, withoutCosts(compactTotals(result.hours)));
    transaction.update(asked, { calculatedAt, version: codeVersion });
  });
  await write.catch(async (error: unknown) => {
    if (!isFailure(error, FAILED_PRECONDITION)) throw error;
    // Rather none than old ones: whoever looks at them asks again, and hears why.
    await deleteTotals(request.companyPin, hash);
    throw refusal(FULL, 'resource-exhausted');
  });
});
