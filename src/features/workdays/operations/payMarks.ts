import { instantOf } from '@/domain/dates/dates';
import { calculateDetailedDuration } from '@/domain/workDays/durations';
import { changedFields, withoutEmpty } from '@/domain/utils/mergeChanges';
import type { Company } from '@/domain/records/company';
import type { EditHistoryEntry, WorkDay } from '@/domain/records/workDay';
import type { StoredShift } from '@/domain/workDays/shiftLog';
import { isOvernightShift, splitOvernightShift } from '@/domain/workDays/splitOvernightShift';
import { fileWorkDay, HOURS, isHalf } from '@/domain/workDays/workDayPaths';
import { authentication } from '@/services/firebase/auth';
import { joinStored } from './storedShifts';

/**
 * The records of a shift that is stored already. Whoever edits it, what was paid stays paid and the rest stays due; and its
 * history goes on.
 */
export function refile(company: Company, stored: readonly WorkDay[], shift: WorkDay): WorkDay[] {
  // One record cannot hold both marks, even if the company no longer splits its shifts.
  const staysSplit = isPartlyPaid(stored) && !shift.startDate && isOvernightShift(shift);
  // Only other hours are filed anew: the company may have changed how it does that.
  const isSame = !changesHours(joinStored(stored), shift);
  const splitOvernightShifts = isSame ? stored.some(isHalf) : company.splitOvernightShifts;
  const next = staysSplit ? splitOvernightShift(shift) : fileWorkDay({ ...company, splitOvernightShifts }, shift);
  const gone = stored.filter(({ id }) => !next.some((record) => record.id === id));
  return next.map((record) => {
    const before = stored.find(({ id }) => id === record.id);
    const source = before ?? findSource(gone, record);
    const replaces = before ? before.replaces : source?.id;
    const editHistory = continueHistory(source, record);
    const isNoted = editHistory.length > (source?.editHistory?.length ?? 0);
    if (!isNoted && changesHours(source, record)) editHistory.push(noteSave());
    return withoutEmpty({ ...record, paid: source?.paid, replaces, editHistory });
  });
}

/** The first half of a night, where that alone is paid: the pay period has ended at midnight. */
export const findPaidHalf = (stored: readonly WorkDay[]): WorkDay | undefined =>
  isPartlyPaid(stored) ? stored.find(({ paid, overnightEndId }) => paid && overnightEndId) : undefined;

/** The same after a press that was sent late: a paid half stays as it is, and the shift is what the other one has. */
export function refilePressed(company: Company, { records, paidHalf }: StoredShift, shift: WorkDay): WorkDay[] {
  if (!paidHalf) return refile(company, records, withoutEmpty(shift));
  const { queryDate, startTime, endTime, timerStart, duration, lunchTime, breaks, tasks } = paidHalf;
  const end = instantOf(shift.endTime) > instantOf(endTime) ? shift.endTime : endTime;
  const night = { ...shift, date: queryDate, queryDate, startTime, endTime: end, timerStart, overnightLunchTime: null };
  const paid = { startTime, endTime, duration, lunchTime, breaks, tasks };
  const due = shift.breaks ? {} : { duration: shift.duration, lunchTime: shift.lunchTime };
  return refile(company, records, withoutEmpty(night)).map((record) =>
    withoutEmpty({ ...record, ...(record.overnightStartId ? { ...due, overnightLunchTime: lunchTime } : paid) }),
  );
}

/**
 * Whether an edit changes how many hours are marked paid though its form did not show that they are: they were marked meanwhile,
 * or a part of the shift only is.
 */
export const changesPaidHours = (opened: WorkDay, stored: readonly WorkDay[], next: readonly WorkDay[]) =>
  sumPaid(stored) !== sumPaid(next) && (!opened.paid || isPartlyPaid(stored) || isPartlyPaid(next));

const isPartlyPaid = (records: readonly WorkDay[]) =>
  records.some(({ paid }) => paid) && records.some(({ paid }) => !paid);

const sumPaid = (records: readonly WorkDay[]) =>
  records.reduce((sum, { paid, duration }) => (paid ? sum + duration : sum), 0);

export const changesHours = (before: WorkDay | undefined, after: WorkDay) =>
  Object.keys(changedFields<Partial<WorkDay>>(before ?? {}, after)).some((field) => HOURS.has(field));

/** The rules take no other hours without an entry. */
const noteSave = (): EditHistoryEntry => ({
  employeeId: authentication().currentUser?.uid ?? '',
  timestamp: Date.now(),
  deviceInfo: null,
});

/** Everybody adds to a history in their own name only. */
export function continueHistory(source: WorkDay | undefined, { editHistory }: WorkDay): EditHistoryEntry[] {
  const uid = authentication().currentUser?.uid;
  const kept = source?.editHistory ?? [];
  const isNew = ({ employeeId, timestamp }: EditHistoryEntry) =>
    employeeId === uid && !kept.some((entry) => entry.timestamp === timestamp);
  return [...kept, ...(editHistory ?? []).filter(isNew)];
}

/**
 * The record that held the hours of a new one, when a shift is split or joined. Where a day shift comes to reach over midnight, the
 * hours after that are its own when most of them have no room before it. Otherwise they were added, and are due.
 */
export function findSource(gone: readonly WorkDay[], record: WorkDay): WorkDay | undefined {
  if (record.overnightStartId) {
    const room = calculateDetailedDuration(record.overnightStartTime, null, record.startTime);
    const length = calculateDetailedDuration(record.startTime, null, record.endTime);
    const isMoved = ({ startTime, endTime, duration }: WorkDay) =>
      (calculateDetailedDuration(startTime, null, endTime) || duration) - room > length / 2;
    return gone.find((old) => old.startDate || old.overnightStartId || isOvernightShift(old)) ?? gone.find(isMoved);
  }
  return gone.find(({ queryDate }) => queryDate === record.queryDate) ?? gone.find((old) => !old.overnightStartId);
}
