import type { Query } from 'firebase/database';
import { toDay } from '@/domain/dates/dates';
import type { WorkDay } from '@/domain/records/workDay';
import { readValue } from '@/services/firebase/database';
import type { RootState } from '@/store/rootReducer';
import { daysOf } from '../references';
import { ranTogether, startOf } from './mergeClockIns';
import { getWorkDays } from './readWorkDays';

// Two people enter the same missed day, neither knowing of the other: it would be paid twice. The second one is told, and may
// still add the hours to those of which they know by then.

/** New hours were not saved, because of others that whoever typed them had not seen. */
export class UnseenHours extends Error {
  constructor(readonly found: readonly WorkDay[]) {
    super('unseen-hours');
  }
}

/** The work days that a device has at hand. */
export type HeldWorkDays = Pick<RootState['workDays'], 'dailyCache' | 'employeeCache' | 'jobCache'>;

/** The index of a person's work days on those of a new one. */
export const indexAround = (pin: string, { employeeID, queryDate, endTime }: WorkDay): Query =>
  daysOf(`WorkDays/${pin}/${employeeID}`, queryDate, toDay(endTime ?? queryDate));

/** Throws where a new work day has hours in common with one that is not among the `seen`. */
export async function refuseUnseen(pin: string, workDay: WorkDay, seen: HeldWorkDays): Promise<void> {
  const { dailyCache, employeeCache, jobCache } = seen;
  const lists = [dailyCache, ...employeeCache.values(), ...jobCache.values()].flatMap((days) => [...days.values()]);
  const known = new Set(lists.flat().map(({ id }) => id));
  const listed = Object.keys((await readValue<object>(indexAround(pin, workDay))) ?? {});
  const unseen = await getWorkDays(
    pin,
    listed.filter((id) => !known.has(id)),
  );
  const found = unseen.filter((other) => sharesHours(workDay, other));
  if (found.length > 0) throw new UnseenHours(found);
}

/**
 * Without times, all hours of a day may be the same ones. Of one person's entries only those that are alike: others are often
 * two halves of a day, on two jobs.
 */
function sharesHours(one: WorkDay, other: WorkDay): boolean {
  if (startOf(one) && startOf(other)) return ranTogether(one, other);
  const isAlike = one.duration === other.duration && (one.jobId ?? '') === (other.jobId ?? '');
  return one.queryDate === other.queryDate && (isAlike || one.submittedBy !== other.submittedBy);
}
