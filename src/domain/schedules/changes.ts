import { equalArrayContents } from '../utils/collections';
import { atClock, type DateInput, MINUTE_MS, parseTime } from '../dates/dates';
import type { Instruction } from '../records/instruction';
import type { Schedule } from '../records/schedule';
import type { Maybe } from '../utils/types';

/** The schedule as it stands on a day, with that day's overrides laid over it. */
export function applyScheduleChanges(schedule: Schedule, day: string): Schedule;
export function applyScheduleChanges(schedule: Maybe<Schedule>, day: string): Maybe<Schedule>;
export function applyScheduleChanges(schedule: Maybe<Schedule>, day: string): Maybe<Schedule> {
  const changes = schedule?.changes?.[day];
  return schedule && changes ? { ...schedule, ...changes } : schedule;
}

/** A day's overrides after an edit. Going back to the schedule's own value does not undo an earlier override. */
export function getScheduleChanges(
  schedule: Schedule,
  edited: Schedule,
  day: string,
): { changes: Partial<Schedule>; isChanged: boolean } {
  const overrides = Object.entries(edited).filter(
    ([field, value]) => field !== 'changes' && differs(value, Reflect.get(schedule, field)),
  );
  const changes: Partial<Schedule> = { ...schedule.changes?.[day], ...Object.fromEntries(overrides) };
  return { changes, isChanged: Object.keys(changes).length > 0 };
}

/** Whether a schedule now counts for another job or other people on some of its days. */
export function scheduleMetadataChanged(a: Maybe<Schedule>, b: Maybe<Schedule>): boolean {
  return (
    a?.jobId !== b?.jobId ||
    !equalArrayContents(a?.employeeIds, b?.employeeIds) ||
    JSON.stringify(a?.changes ?? {}) !== JSON.stringify(b?.changes ?? {})
  );
}

/** The time of day in hours (08:30 is 8.5), by which schedule lists are sorted. */
export function buildScheduleHourMin(value: Maybe<DateInput>): number | null {
  const time = parseTime(value);
  return time && Math.floor((time.ms - atClock(time, 0, 0).ms) / MINUTE_MS) / 60;
}

/** Marks an instruction as done by the user, or takes the mark off. */
export function markInstuction(instructions: readonly Instruction[], id: string, userId: string): Instruction[] {
  return instructions.map((instruction) =>
    instruction.id === id ? { ...instruction, isMarked: !instruction.isMarked, completedBy: userId } : instruction,
  );
}

function differs(a: unknown, b: unknown): boolean {
  if (Array.isArray(a) && Array.isArray(b)) return !equalArrayContents(a, b);
  return (isSet(a) || isSet(b)) && a !== b;
}

/** The database keeps no empty lists: one that is missing equals an empty one. */
function isSet(value: unknown): boolean {
  return Array.isArray(value) ? value.length > 0 : Boolean(value);
}
