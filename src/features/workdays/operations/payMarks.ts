import { withoutEmpty } from '@/domain/utils/mergeChanges';
import type { Company } from '@/domain/records/company';
import type { WorkDay } from '@/domain/records/workDay';
import { isOvernightShift, splitOvernightShift } from '@/domain/workDays/splitOvernightShift';
import { fileWorkDay } from './workDayPaths';

/** The records of a shift that is stored already. Whoever edits it, what was paid stays paid and the rest stays due. */
export function refile(company: Company, stored: readonly WorkDay[], shift: WorkDay): WorkDay[] {
  const isHalfPaid = stored.some(({ paid }) => paid) && stored.some(({ paid }) => !paid);
  // One record cannot hold both marks, even if the company no longer splits its shifts.
  const staysSplit = isHalfPaid && !shift.startDate && isOvernightShift(shift);
  const next = staysSplit ? splitOvernightShift(shift) : fileWorkDay(company, shift);
  const gone = stored.filter(({ id }) => !next.some((record) => record.id === id));
  return next.map((record) => {
    const before = stored.find(({ id }) => id === record.id);
    const source = before ? undefined : findSource(gone, record);
    const marks = before
      ? { paid: isNewRun(before, record) ? null : before.paid, replaces: before.replaces }
      : { paid: source?.paid, replaces: source?.paid && source.id };
    return withoutEmpty({ ...record, ...marks });
  });
}

/** The record that held the hours of a new one, when a shift is split or joined. */
function findSource(gone: readonly WorkDay[], record: WorkDay): WorkDay | undefined {
  if (record.overnightStartId) return gone.find((old) => old.overnightStartId || isOvernightShift(old));
  return gone.find(({ queryDate }) => queryDate === record.queryDate) ?? gone.find((old) => !old.overnightStartId);
}

/** Without clock times a finished day can be clocked into again, which makes it due again. */
const isNewRun = (before: WorkDay, after: WorkDay) => !after.startTime && after.timerStart !== before.timerStart;
