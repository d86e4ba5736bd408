import { toMinutes } from '../pay/breakShares';
import { parseTime } from '../dates/dates';
import type { WorkDay, WorkDayBreak } from '../records/workDay';
import { deriveId } from './derivedIds';
import { calculateDetailedDuration } from './durations';
import { joinTaskRuns } from './overnightTasks';

/**
 * The whole shift behind one of its halves, to be edited and saved in place of both. The job is that of the half that was
 * opened, and the shift counts as paid when one half is. When the other half is gone, this one's break minutes stand for half of the shift's.
 */
export function joinOvernightShift(half: WorkDay, twin: WorkDay | null): WorkDay {
  const [first, second] = half.overnightEndId ? [half, twin] : [twin, half];
  const day = first?.queryDate ?? half.overnightStartDate ?? half.queryDate;
  const startTime = half.overnightStartTime;
  const endTime = half.overnightEndTime;
  const breaks = joinBreaks(first?.breaks ?? [], second?.breaks ?? []);
  const twinMinutes = toMinutes(twin ? twin.lunchTime : half.breaks ? '0' : half.lunchTime);
  const lunchTime = String(toMinutes(half.lunchTime) + twinMinutes);
  return {
    ...withoutOvernightLinks(half),
    id: getShiftId(half),
    date: day,
    queryDate: day,
    startTime,
    endTime,
    breaks: breaks.length > 0 ? breaks : null,
    lunchTime,
    duration: twin ? half.duration + twin.duration : calculateDetailedDuration(startTime, lunchTime, endTime, breaks),
    tasks: joinTaskRuns(first?.tasks ?? [], second?.tasks ?? []),
    notes: joinNotes(half, twin),
    paid: half.paid ?? twin?.paid,
  };
}

/** A shift keeps its id however often it is split and joined, so that old forms and devices that were away still find it. */
export function getShiftId({ id, overnightShiftId, overnightStartId, overnightEndId }: WorkDay): string {
  if (!overnightStartId && !overnightEndId) return id;
  return overnightShiftId ?? deriveId(overnightStartId || id, 'whole shift');
}

/**
 * Of the records under the ids of a shift those that belong to it: members can store hours of their own under the ids that it does
 * not use. Only a shift of which its people have nothing was given to somebody else.
 */
export function leaveOutOthers(found: readonly WorkDay[], people: readonly string[]): WorkDay[] {
  const own = found.find(({ employeeID }) => people.includes(employeeID)) ?? found[0];
  return found.filter(({ employeeID }) => employeeID === own?.employeeID);
}

const OVERNIGHT_LINKS = [
  ...(['overnightShiftId', 'overnightStartId', 'overnightEndId', 'overnightLunchTime'] as const),
  ...(['overnightStartDate', 'overnightEndDate', 'overnightStartTime', 'overnightEndTime'] as const),
];

function withoutOvernightLinks(half: WorkDay): WorkDay {
  const whole = { ...half };
  for (const field of OVERNIGHT_LINKS) delete whole[field];
  return whole;
}

/** A break over midnight was cut in two that meet there. */
function joinBreaks(before: readonly WorkDayBreak[], after: readonly WorkDayBreak[]): WorkDayBreak[] {
  const start = before.find((entry) => after.some((next) => meet(entry, next)));
  const end = start && after.find((next) => meet(start, next));
  if (!start || !end) return [...before, ...after];
  const whole: WorkDayBreak = {
    ...start,
    endTime: end.endTime,
    endPosition: end.endPosition ?? null,
    endAddress: end.endAddress ?? null,
    duration: (start.duration ?? 0) + (end.duration ?? 0),
  };
  return [...before.filter((entry) => entry !== start), whole, ...after.filter((entry) => entry !== end)];
}

function meet(entry: WorkDayBreak, next: WorkDayBreak): boolean {
  const end = parseTime(entry.endTime);
  return end !== null && end.ms === parseTime(next.startTime)?.ms;
}

/** Both halves have the same notes. Earlier releases changed those of one alone: none is lost, and the later version counts. */
function joinNotes(...halves: (WorkDay | null)[]): WorkDay['notes'] {
  const latestFirst = halves.toSorted((one, other) => (other?.updatedAt ?? 0) - (one?.updatedAt ?? 0));
  const versions = latestFirst.map((half) => half?.notes);
  // A list began with the text that it took the place of.
  const notes = versions.filter(Array.isArray).flat();
  if (notes.length === 0) return versions.find(Boolean) ?? null;
  return notes.filter(({ id }, index) => notes.findIndex((note) => note.id === id) === index);
}
