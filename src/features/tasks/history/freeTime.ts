import { atClock, MINUTE_MS, type OffsetTime, parseTime, toLongTimeText, wallClock } from '@/domain/dates/dates';
import { momentOfSpan, subtractDateRanges, type TimeSpan } from '@/domain/dates/timeSpans';
import type { TaskHistoryEntry } from '@/domain/records/task';
import type { WorkDay } from '@/domain/records/workDay';
import { generateUid } from '@/domain/utils/ids';
import { getMomentTime } from '@/domain/workDays/clockTime';

export type WorkDayTimes = Pick<WorkDay, 'startTime' | 'endTime' | 'duration' | 'lunchTime' | 'breaks' | 'tasks'>;

export interface TextSpan {
  start: string;
  end: string;
}

interface BlockedSpan extends TextSpan {
  type: 'blocked';
  /** Missing for a break. */
  taskId?: string;
}

export interface FreeSpan extends TextSpan {
  type: 'remaining';
  duration: number;
}

/** What is left of a work day for one more entry. */
export interface FreeTime {
  /** Null when the work day has only a duration. */
  shift: TextSpan | null;
  /** Other entries and breaks. Both lists are in time order. */
  blocked: BlockedSpan[];
  free: FreeSpan[];
  /** Milliseconds, never negative. */
  room: number;
}

/** The time of the entry that is being redone counts as free. */
export function findFreeTime(workDay: WorkDayTimes, redoneId?: string): FreeTime {
  const others = (workDay.tasks ?? []).filter(({ id }) => id !== redoneId);
  const shift = readSpan(workDay);
  if (!shift) {
    const room = Math.max((workDay.duration || 0) - sumDurations(others), 0);
    return { shift, blocked: [], free: [], room };
  }
  const breaks = workDay.breaks ?? assumeLunch(shift, Number(workDay.lunchTime));
  const blocked = [
    ...others.flatMap((entry) => toBlocked(entry, entry.taskId)),
    ...breaks.flatMap((one) => toBlocked(one)),
  ]
    .sort((a, b) => a.ms - b.ms)
    .map(({ span }) => span);
  const free = cutSpan(toTextSpan(shift), blocked);
  return { shift: toTextSpan(shift), blocked, free, room: sumDurations(free) };
}

/** The free pieces of a span; none when it ends before it starts. */
export const cutSpan = (span: TextSpan, blocked: readonly TextSpan[]): FreeSpan[] =>
  subtractDateRanges(span, blocked)
    .map(toFreeSpan)
    .filter(({ duration }) => duration > 0);

/** One entry for each piece. The first keeps the entry's id, so that a redone entry is replaced. */
export const splitEntry = ({ id, taskId }: TaskHistoryEntry, pieces: readonly FreeSpan[]): TaskHistoryEntry[] =>
  pieces.map(({ start, end, duration }, index) => ({
    id: index === 0 ? id : generateUid(),
    taskId,
    startTime: start,
    endTime: end,
    duration,
  }));

export const toFreeSpan = (span: TimeSpan): FreeSpan => ({
  ...toTextSpan(span),
  type: 'remaining',
  duration: span.end.ms - span.start.ms,
});

export const sumDurations = (items: readonly { duration: number }[]): number =>
  items.reduce((sum, { duration }) => sum + (duration || 0), 0);

interface Timed {
  startTime?: string | OffsetTime | null;
  endTime?: string | OffsetTime | null;
}

/** At whole minutes. */
function readSpan({ startTime, endTime }: Timed): TimeSpan | null {
  return parseTime(startTime) && parseTime(endTime) && { start: getMomentTime(startTime), end: getMomentTime(endTime) };
}

const toTextSpan = ({ start, end }: TimeSpan): TextSpan => ({ start: toLongTimeText(start), end: toLongTimeText(end) });

function toBlocked(timed: Timed, taskId?: string): { ms: number; span: BlockedSpan }[] {
  const span = readSpan(timed);
  return span ? [{ ms: span.start.ms, span: { ...toTextSpan(span), type: 'blocked', taskId } }] : [];
}

/** Only its length is known: it is taken to begin at the next full hour after it would, were it in the middle of the shift. */
function assumeLunch(shift: TimeSpan, minutes: number): Timed[] {
  if (!(minutes > 0)) return [];
  const length = minutes * MINUTE_MS;
  const centred = momentOfSpan(shift, (shift.start.ms + shift.end.ms - length) / 2);
  const { ms } = atClock(centred, wallClock(centred).hour() + 1, 0);
  return [{ startTime: momentOfSpan(shift, ms), endTime: momentOfSpan(shift, ms + length) }];
}
