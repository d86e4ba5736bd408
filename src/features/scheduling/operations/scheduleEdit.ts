import { deepEqual } from '@/domain/utils/collections';
import { EditModes } from '@/domain/constants';
import { addDays } from '@/domain/dates/dates';
import { changedFields, layChanges, withoutUndefined } from '@/domain/utils/mergeChanges';
import type { Schedule } from '@/domain/records/schedule';
import { serverTime } from '@/services/firebase/serverTime';
import { applyScheduleChanges, buildScheduleHourMin } from '@/domain/schedules/changes';
import { addToScheduleDeletedDates, adjustScheduleRange, getScheduleDates } from '@/domain/schedules/scheduleDates';

const LISTS = { employeeIds: 'ids', instructions: 'id' };

export interface ScheduleEdit {
  /** As it is stored now. */
  stored: Schedule;
  /** As its editor began with it: what others changed since then stays. */
  opened: Schedule;
  /** Null to delete. What is split off the stored schedule takes its id. */
  edited: Schedule | null;
  /** What an earlier try has made of it. */
  arrived?: Schedule;
  day: string;
  /** The day alone, or the whole series from the day on. */
  mode: EditModes;
}

/** One record before and after an edit. */
export type ScheduleChange = { before: Schedule | null; after: Schedule } | { before: Schedule; after: null };

/** What an edit does to the stored schedules. */
export function planScheduleEdit({ stored, opened, edited, arrived, day, mode }: ScheduleEdit): ScheduleChange[] {
  if (mode === EditModes.single) {
    const own = edited && { ...layEdit(showDay(stored, day), arrived ?? showDay(opened, day), edited), id: edited.id };
    if (own?.id === stored.id) return [{ before: stored, after: own }];
    const rest = { before: stored, after: tighten(addToScheduleDeletedDates(stored, day)) };
    return own ? [rest, splitOff(stored, own)] : [rest];
  }
  if (!edited) return [{ before: stored, after: null }];

  const series = layEdit(stored, arrived ?? opened, edited);
  if (day <= opened.startDate) {
    // A series that no longer repeats stands for a whole week, which may begin before the day.
    const isCutToWeek = opened.repeating && !edited.repeating && edited.endDate >= day;
    return [{ before: stored, after: { ...((isCutToWeek && partFrom(series, day)) || series), id: stored.id } }];
  }
  const lastBefore = addDays(day, -1);
  const end = stored.endDate < lastBefore ? stored.endDate : lastBefore;
  const rest = { before: stored, after: cut(stored, stored.startDate, end) };
  const next = partFrom(stored.endDate < day ? { ...series, ...daysOf(edited) } : series, day);
  return next ? [rest, splitOff(stored, { ...next, id: edited.id })] : [rest];
}

/**
 * A series from a day on, on which its start may have been moved past that day; null when no day is left. One that was made to
 * stand for a single week has the end of its first one: here it stands for the week of the day.
 */
export function partFrom(series: Schedule, day: string): Schedule | null {
  return tighten({ ...series, startDate: series.startDate > day ? series.startDate : day });
}

/**
 * Whether the days that an edit is about have left the schedule since it was opened, whether others have changed its days in
 * another way than the edit does, or a deletion would take new ones.
 */
export function isStale({ stored, opened, edited, arrived, day, mode }: ScheduleEdit): boolean {
  if (mode === EditModes.single && edited?.id === stored.id) {
    const before = planOf(arrived ?? opened);
    // An address or a task holds on any day.
    const haveBothPlanned = ![planOf(stored), planOf(edited)].includes(before);
    return haveBothPlanned && stored.startDate !== edited.startDate;
  }
  // Whoever deletes a shift means the one that they saw: it may be somebody else's by now.
  if (!edited && staffingOf(stored) !== staffingOf(opened)) return true;
  const held = new Set(getScheduleDates(stored));
  const known = getScheduleDates(opened);
  const lost = known.filter((date) => !held.has(date));
  if (mode === EditModes.single) return lost.includes(day);
  // Whoever deletes a series has agreed to the days that it had.
  if (!edited && held.size > known.length - lost.length) return true;
  const versions = [stored, arrived ?? opened, edited ?? stored].map((schedule) => JSON.stringify(daysOf(schedule)));
  if (new Set(versions).size === versions.length) return true;
  const isInPlace = day <= opened.startDate;
  // An earlier try of this edit has shortened it.
  if (isInPlace && edited && edited.endDate === stored.endDate) return false;
  const isCutOff = (date: string) => date > stored.endDate && !stored.deletedDates?.includes(date);
  return lost.some((date) => isCutOff(date) || (!isInPlace && date === day));
}

/** What a second try does to the schedule that the first one has split off. */
export function planSecondTry({
  stored,
  opened,
  edited,
  arrived,
  day,
  mode,
}: ScheduleEdit & { edited: Schedule }): ScheduleChange[] {
  if (mode === EditModes.single) return planScheduleEdit({ stored, opened, edited, arrived, day, mode });
  const after = partFrom({ ...layEdit(stored, arrived ?? opened, edited), id: stored.id }, day);
  return [after ? { before: stored, after } : { before: stored, after: null }];
}

/** One update for all records that an edit touches, with nothing in it that stays as it was. */
export function schedulePaths(pin: string, changes: readonly ScheduleChange[]): Record<string, unknown> {
  const paths: Record<string, unknown> = {};
  for (const { before, after } of changes) {
    const path = `Schedules/${pin}/${(after ?? before).id}`;
    if (before && after) {
      for (const [field, value] of Object.entries(changedFields(before, after))) {
        paths[`${path}/${field}`] = withoutUndefined(value ?? null);
      }
      // Marks of instructions take no turns.
      if (before.updatedAt) paths[`${path}/basedOn`] = before.updatedAt;
    } else paths[path] = withoutUndefined(after);
  }
  return paths;
}

/** For `updatedAt`: other devices read a schedule again when it grows, whatever the clock says that sets it. */
export function nextVersion(schedule: Schedule | null): number {
  return Math.max(serverTime(), (schedule?.updatedAt ?? 0) + 1);
}

/** A schedule as one of its own: the overrides of the day become its values, and no day is taken out of it. */
function showDay(schedule: Schedule, day: string): Schedule {
  return { ...applyScheduleChanges(schedule, day), changes: null, deletedDates: null };
}

/** Lays what an editor changed over the stored schedule. */
function layEdit(...versions: [stored: Schedule, opened: Schedule, edited: Schedule]): Schedule {
  const [stored, opened, edited] = versions.map(withEnd) as typeof versions;
  const { changes, deletedDates } = stored;
  const fields = layChanges({ ...stored }, { ...opened }, { ...edited }, LISTS);
  // Days of one editor and week days of another could leave none on which the schedule stands.
  const days = deepEqual(daysOf(edited), daysOf(opened)) ? {} : daysOf(edited);
  // Whoever picks a job has seen it with its own address, which may be none.
  const job = fields.jobId ? jobOf(edited) : {};
  const merged = { ...stored, ...fields, ...days, ...job, changes, deletedDates };
  // Whoever typed an address or took the job off has not seen the one that somebody else picked meanwhile.
  const isUnseen = stored.jobId && ![opened.jobId, edited.jobId].includes(stored.jobId);
  const isForOtherJob = isUnseen && !fields.jobId && ('jobId' in fields || 'address' in fields);
  // A start and an end of two editors would make a shift that neither has seen.
  const haveBothMovedIt = new Set([stored, opened, edited].map(hoursOf)).size === 3;
  // Each of two editors has taken off whom the other one has left.
  if (haveBothMovedIt || isForOtherJob || merged.employeeIds.length === 0) throw new Error('schedule-changed');
  return merged;
}

const daysOf = ({ startDate, endDate, weekDays, repeating }: Schedule) => ({ startDate, endDate, weekDays, repeating });

/** An earlier release has stored the end only as a text. */
const withEnd = (schedule: Schedule): Schedule => ({
  ...schedule,
  endHourMin: schedule.endHourMin ?? buildScheduleHourMin(schedule.endTime) ?? undefined,
});

const hoursOf = ({ startHourMin, endHourMin }: Schedule) => `${startHourMin} ${endHourMin ?? ''}`;

const staffingOf = (schedule: Schedule) => JSON.stringify([hoursOf(withEnd(schedule)), schedule.employeeIds]);

const planOf = (schedule: Schedule) => `${schedule.startDate} ${staffingOf(schedule)}`;

const jobOf = ({ jobId, address, showJobNotes }: Schedule) => ({ jobId, address, showJobNotes });

/** The completion told of the schedule it comes from, and is not told again. */
function splitOff(stored: Schedule, schedule: Schedule): ScheduleChange {
  const own = {
    lastCompletedInstruction: null,
    instructionsCompletedAt: null,
    basedOn: stored.updatedAt ?? null,
  };
  return { before: null, after: { ...schedule, ...own, splitFrom: stored.id } };
}

function cut(schedule: Schedule, startDate: string, endDate: string): Schedule | null {
  return startDate <= endDate ? tighten({ ...schedule, startDate, endDate }) : null;
}

/** Null when no day is left. */
function tighten(schedule: Schedule): Schedule | null {
  const adjusted = adjustScheduleRange(schedule);
  return adjusted.startDate ? adjusted : null;
}
