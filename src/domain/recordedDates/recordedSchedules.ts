import type { DayMap } from '../utils/collections';
import type { RecordedDate } from '../records/recordedDate';
import type { Schedule } from '../records/schedule';
import { applyScheduleChanges, scheduleMetadataChanged } from '../schedules/changes';
import { getScheduleDates } from '../schedules/scheduleDates';
import { withId, withoutId } from './idLists';
import { recordIsEmpty } from './recordContents';

type Days = readonly string[] | null | undefined;

/** Takes the schedule as it stands on that day; the result is nothing when the day has no people. */
export function addScheduleToRecord(record: RecordedDate, schedule: Schedule, day: string): RecordedDate | undefined {
  return patchSchedule({ ...record, date: day }, schedule, withId);
}

export function removeScheduleFromRecord(record: RecordedDate, schedule: Schedule): RecordedDate | undefined {
  return patchSchedule(record, schedule, withoutId);
}

export function addScheduleToRecordedDatesCache<Records extends DayMap<RecordedDate>>(
  records: Records,
  schedule: Schedule,
  days: Days,
): Records {
  return (days ?? []).reduce((patched, day) => {
    const record = addScheduleToRecord(patched.get(day) ?? {}, applyScheduleChanges(schedule, day), day);
    return record ? patched.set(day, record) : patched.delete(day);
  }, records);
}

export function removeScheduleFromRecordedDatesCache<Records extends DayMap<RecordedDate>>(
  records: Records,
  schedule: Schedule,
  days: Days,
): Records {
  return (days ?? []).reduce((patched, day) => {
    const current = patched.get(day);
    if (!current) return patched;
    const record = removeScheduleFromRecord(current, applyScheduleChanges(schedule, day));
    return record ? patched.set(day, record) : patched.delete(day);
  }, records);
}

/** Follows a saved schedule: off the days that it left, or off all of them when it now stands there differently. */
export function updateRecordedDatesCacheForScheduleDates<Records extends DayMap<RecordedDate>>(
  records: Records,
  oldSchedule: Schedule | null | undefined,
  schedule: Schedule,
  days: Days,
  removedDays: Days,
): Records {
  if (!oldSchedule) return addScheduleToRecordedDatesCache(records, schedule, days);
  const left = scheduleMetadataChanged(oldSchedule, schedule) ? getScheduleDates(oldSchedule) : removedDays;
  const cleared = removeScheduleFromRecordedDatesCache(records, oldSchedule, left);
  return addScheduleToRecordedDatesCache(cleared, schedule, days);
}

function patchSchedule(
  record: RecordedDate,
  { id, jobId, employeeIds }: Schedule,
  patch: typeof withId,
): RecordedDate | undefined {
  let { user, job } = record.schedule ?? {};
  if (jobId) job = patch(job, jobId, id);
  for (const employeeId of employeeIds ?? []) user = patch(user, employeeId, id);
  const patched: RecordedDate = { ...record, schedule: { ...(user && { user }), ...(job && { job }) } };
  return recordIsEmpty(patched) ? undefined : patched;
}
