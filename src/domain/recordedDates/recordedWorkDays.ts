import type { DayMap } from '../utils/collections';
import type { RecordedDate, RecordedDuration } from '../records/recordedDate';
import type { WorkDay } from '../records/workDay';
import { withId, withoutId, withoutKey } from './idLists';
import { recordIsEmpty } from './recordContents';

// The app patches its own copy of a day's record at once, until the server's copy arrives.

type FiledWorkDay = Pick<WorkDay, 'id' | 'duration' | 'employeeID' | 'jobId'>;

export function addToRecordedDatesUpdater(workDay: WorkDay): (record?: RecordedDate) => RecordedDate {
  const { id, duration, employeeID, jobId, queryDate } = workDay;
  return (record = {}) => {
    const patched: RecordedDate = {
      ...record,
      date: queryDate,
      user: withId(record.user, employeeID, id),
      userTotals: addDuration(record.userTotals, employeeID, duration),
    };
    if (!jobId) return patched;
    return {
      ...patched,
      job: withId(record.job, jobId, id),
      jobTotals: { ...record.jobTotals, [jobId]: addDuration(record.jobTotals?.[jobId], employeeID, duration) },
    };
  };
}

/** The record without the work day, or nothing when no people are left on the day. */
export function deleteFromRecord(record: RecordedDate | undefined, workDay: FiledWorkDay): RecordedDate | undefined {
  if (!record?.user?.[workDay.employeeID]) return record && { ...record };
  const { id, duration, employeeID, jobId } = workDay;
  const user = withoutId(record.user, employeeID, id);
  const patched: RecordedDate = {
    ...record,
    user,
    userTotals: user[employeeID]
      ? addDuration(record.userTotals, employeeID, -duration)
      : withoutKey(record.userTotals, employeeID),
  };
  if (jobId && record.job?.[jobId]) {
    patched.job = withoutId(record.job, jobId, id);
    patched.jobTotals = patched.job[jobId]
      ? { ...record.jobTotals, [jobId]: addDuration(record.jobTotals?.[jobId], employeeID, -duration) }
      : withoutKey(record.jobTotals, jobId);
  }
  return recordIsEmpty(patched) ? undefined : patched;
}

export function deleteFromRecordedDatesMap<Days extends DayMap<RecordedDate>>(records: Days, workDay: WorkDay): Days {
  const record = deleteFromRecord(records.get(workDay.queryDate), workDay);
  return record ? records.set(workDay.queryDate, record) : records.delete(workDay.queryDate);
}

function addDuration(
  totals: Readonly<Record<string, RecordedDuration>> = {},
  key: string,
  duration = 0,
): Record<string, RecordedDuration> {
  return { ...totals, [key]: { duration: (totals[key]?.duration ?? 0) + duration } };
}
