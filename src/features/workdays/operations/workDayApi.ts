import { ref, update } from 'firebase/database';
import { deepEqual, removeDuplicates } from '@/domain/utils/collections';
import { errorHasCode } from '@/domain/utils/errors';
import { withoutEmpty } from '@/domain/utils/mergeChanges';
import { checkForIsAdmin } from '@/domain/company/people';
import type { Company } from '@/domain/records/company';
import type { WorkDay } from '@/domain/records/workDay';
import { joinOvernightShift } from '@/domain/workDays/joinOvernightShift';
import { getHalfIds } from '@/domain/workDays/splitOvernightShift';
import { authentication } from '@/services/firebase/auth';
import { database } from '@/services/firebase/database';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { mergeWorkDay } from './mergeWorkDay';
import { getWorkDays, getWorkDayTimer } from './readWorkDays';
import { fileWorkDay, isHalf, workDayPaths } from './workDayPaths';

export interface SavedWorkDay {
  /** What stands now: one record, or both halves of a split shift. */
  saved: WorkDay[];
  /** What stood before. */
  replaced: WorkDay[];
}

/**
 * Saves a work day that somebody has entered, or has edited since it was `opened`. What others changed meanwhile stays, and
 * a second try writes the same records.
 */
export function editWorkDayApi(company: Company, workDay: WorkDay, opened?: WorkDay | null): Promise<SavedWorkDay> {
  return tryAgain(async () => {
    const ids = isHalf(workDay) ? [workDay.id] : [...idsOf(opened), ...idsOf(workDay)];
    const replaced = await getWorkDays(company.pin, removeDuplicates(ids));
    const latest = Math.max(...replaced.map(({ updatedAt }) => updatedAt ?? 0));
    // Whoever saves now is the last, whatever the clocks say.
    const edited = { ...workDay, updatedAt: Math.max(workDay.updatedAt ?? 0, latest + 1) };
    const openedHalf = opened && isHalf(opened) && !isHalf(workDay);
    const twin = replaced.find((half) => isHalf(half) && half.id !== opened?.id) ?? null;
    const base = openedHalf ? { ...joinOvernightShift(opened, twin), id: workDay.id } : opened;
    return { saved: await saveShift(company, replaced, base, edited), replaced };
  });
}

/** Puts an edited work day in place of what is stored of it. */
export async function saveShift(
  company: Company,
  stored: readonly WorkDay[],
  opened: WorkDay | null | undefined,
  edited: WorkDay,
  isRepair = false,
): Promise<WorkDay[]> {
  const current = withoutEmpty(isHalf(edited) ? stored[0] : joinStored(stored));
  const change = withoutEmpty(edited);
  const merged = current ? mergeWorkDay(current, opened && withoutEmpty(opened), change) : change;
  if (merged === current) return [...stored];
  const mayPay = checkForIsAdmin(company, authentication().currentUser?.uid);
  const next = fileWorkDay(company, { ...merged, id: edited.id }).map((record) => {
    const before = stored.find(({ id }) => id === record.id);
    // One half of a shift may be paid and the other not. Only admins may file a new record as paid.
    const isPaidMarkKept = before ? merged.paid === current?.paid : !mayPay;
    return withoutEmpty(isPaidMarkKept ? { ...record, paid: before?.paid } : record);
  });
  await write(company.pin, stored, next);
  if (stored.length === 0 || isRepair) return next;
  // Somebody may have written other fields at the same moment, so that the hours do not add up, or have replaced the record.
  const standing = await getWorkDays(
    company.pin,
    next.map(({ id }) => id),
  );
  if (standing.length < next.length || deepEqual(standing, next)) return standing;
  return saveShift(company, standing, opened, edited, true);
}

/** Deletes a work day, both halves when its shift was split. */
export function deleteWorkDayApi(pin: string, workDay: WorkDay): Promise<void> {
  return tryAgain(async () => write(pin, await getWorkDays(pin, idsOf(workDay)), []));
}

/** Under which a work day may be stored, split or not. */
function idsOf(workDay: WorkDay | null | undefined): string[] {
  if (!workDay) return [];
  const { id, overnightStartId, overnightEndId } = workDay;
  return isHalf(workDay) ? removeDuplicates([id, overnightStartId, overnightEndId]) : [id, ...getHalfIds(id)];
}

function joinStored(stored: readonly WorkDay[]): WorkDay | undefined {
  const half = stored.find(isHalf);
  if (!half) return stored[0];
  const twin = stored.find((other) => other !== half) ?? null;
  return { ...joinOvernightShift(half, twin), updatedAt: Math.max(half.updatedAt ?? 0, twin?.updatedAt ?? 0) };
}

async function write(pin: string, stored: readonly WorkDay[], next: readonly WorkDay[]): Promise<void> {
  const clocked = [...stored, ...next].filter(({ startDate, timerStart }) => startDate || timerStart);
  const employeeIds = removeDuplicates(clocked.map(({ employeeID }) => employeeID));
  const timers = await Promise.all(employeeIds.map(async (id) => [id, await getWorkDayTimer(pin, id)]));
  const paths = workDayPaths(pin, { stored, next, timers: Object.fromEntries(timers) });
  if (Object.keys(paths).length > 0) await withTimeLimit(update(ref(database()), paths));
}

/** The rules refuse a write whose grounds have changed since they were read. */
export async function tryAgain<Result>(save: () => Promise<Result>): Promise<Result> {
  try {
    return await save();
  } catch (error) {
    if (errorHasCode(error) && error.code === 'PERMISSION_DENIED') return save();
    throw error;
  }
}
