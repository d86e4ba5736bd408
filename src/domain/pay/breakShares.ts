import { type DateInput, instantOf, MINUTE_MS, type OffsetTime, parseTime } from '../dates/dates';
import type { PaidBreakSettings } from '../records/company';
import type { LaborRate } from '../records/laborRate';
import type { WorkDayBreak } from '../records/workDay';
import { findDatesOverlap, type TimeSpan } from '../dates/timeSpans';

/** What a task run or a shift premium gives the time that it claims. */
export interface PieceRates {
  laborRate?: LaborRate;
  /** "" for a task that is not billable. */
  billableRate?: string;
  taskId?: string;
}

export interface WorkDayPieceSpan extends TimeSpan, PieceRates {}

/**
 * A work day, or a piece of one with its own share of the breaks. Pieces hold no more of their work day than the rules
 * read, and parsed times: a totals run makes tens of thousands of them.
 */
export interface WorkDaySegment extends PieceRates {
  employeeID: string;
  queryDate: string;
  /** The day on which the shift began, for what was split off after midnight. */
  overnightStartDate?: string | null;
  startTime?: DateInput | null;
  endTime?: DateInput | null;
  /** Without breaks, in ms. */
  duration: number;
  /** Break minutes as text. */
  lunchTime?: string | null;
  breaks?: WorkDayBreak[] | null;
}

/** The paid part of a segment's breaks, in ms. All segments of a work day draw on one budget. */
export function getPaidBreakDuration(
  segment: BreakMinutes,
  settings: PaidBreakSettings | null | undefined,
  alreadyPaid: number,
): number {
  if (!settings?.enabled) return 0;
  const breakDuration = breakWithin(segment);
  if (settings.allPaid) return breakDuration;
  return Math.max(0, Math.min(toBreakDuration(settings.durationMins) - alreadyPaid, breakDuration));
}

type BreakMinutes = Pick<WorkDaySegment, 'lunchTime'> &
  Partial<Pick<WorkDaySegment, 'duration' | 'startTime' | 'endTime'>>;

/** Whoever types the minutes can name more than the shift has. */
function breakWithin({ lunchTime, duration = Infinity, startTime, endTime }: BreakMinutes): number {
  const minutes = toBreakDuration(lunchTime);
  if (minutes <= duration) return minutes;
  const [start, end] = [parseTime(startTime), parseTime(endTime)];
  return Math.min(minutes, start && end ? lengthOf({ start, end }) : duration);
}

/** Finds the breaks, or parts of them, that lie in a span. */
export function assignBreaks(
  start: OffsetTime,
  end: OffsetTime,
  breaks: readonly WorkDayBreak[],
): { duration: number; lunchTime: string; breaks: WorkDayBreak[] | null } {
  const inside = breaks.flatMap((workDayBreak) => cutBreak(start, end, workDayBreak));
  const length = lengthOf({ start, end });
  if (inside.length === 0) return { duration: length, lunchTime: '0', breaks: null };
  const breakDuration = coveredBy(inside);
  return {
    duration: Math.max(0, length - breakDuration),
    lunchTime: String(Math.round(breakDuration / MINUTE_MS)),
    breaks: inside,
  };
}

export function distributeBreaks(
  workDay: WorkDaySegment,
  breaks: readonly WorkDayBreak[],
): (piece: WorkDayPieceSpan) => WorkDaySegment {
  const timed = setApart(breaks);
  return (piece) => {
    const share = assignBreaks(piece.start, piece.end, findWithin(piece, timed));
    return toSegment(workDay, piece, share.duration, share.lunchTime, share.breaks);
  };
}

interface TimedBreak extends TimeSpan {
  entry: WorkDayBreak;
}

/**
 * Breaks in time order, joined where they overlap. A work day can hold a thousand of them and as many task runs: each piece must
 * find its own without a look at all others, and no break may count for every piece.
 */
function setApart(breaks: readonly WorkDayBreak[]): TimedBreak[] {
  const timed = breaks.flatMap((entry) => {
    const [start, end] = [parseTime(entry.startTime), parseTime(entry.endTime)];
    return start && end && start.ms <= end.ms ? [{ start, end, entry }] : [];
  });
  const apart: TimedBreak[] = [];
  for (const next of timed.sort((one, other) => one.start.ms - other.start.ms)) {
    const last = apart.at(-1);
    if (!last || next.start.ms >= last.end.ms) apart.push(next);
    else if (next.end.ms > last.end.ms) {
      const { endTime, endPosition, endAddress } = next.entry;
      apart[apart.length - 1] = { ...last, end: next.end, entry: { ...last.entry, endTime, endPosition, endAddress } };
    }
  }
  return apart;
}

function findWithin({ start, end }: TimeSpan, apart: readonly TimedBreak[]): WorkDayBreak[] {
  let [from, to] = [0, apart.length];
  while (from < to) {
    const middle = (from + to) >> 1;
    if (apart[middle]!.end.ms <= start.ms) from = middle + 1;
    else to = middle;
  }
  const within: WorkDayBreak[] = [];
  for (let next = apart[from]; next && next.start.ms < end.ms; next = apart[++from]) within.push(next.entry);
  return within;
}

/**
 * Shares break minutes that were recorded without times evenly among all pieces. A piece shorter than its share takes only
 * its own length, and the others share the rest. The shares add up to the minutes exactly.
 */
export function distributeLunchTime(
  minutes: number,
  claimed: readonly WorkDayPieceSpan[],
  unclaimed: readonly WorkDayPieceSpan[],
  workDay: WorkDaySegment,
): { overlapsWithLunches: WorkDaySegment[]; remainingWithLunches: WorkDaySegment[] } {
  const shares = shareBreak(Math.round(minutes * MINUTE_MS), [...claimed, ...unclaimed]);
  return {
    overlapsWithLunches: claimed.map((piece, index) => withLunchTime(workDay, piece, shares[index] ?? 0)),
    remainingWithLunches: unclaimed.map((piece, index) =>
      withLunchTime(workDay, piece, shares[claimed.length + index] ?? 0),
    ),
  };
}

export function distributeEmptyLunchTime(workDay: WorkDaySegment, piece: WorkDayPieceSpan): WorkDaySegment {
  return withLunchTime(workDay, piece, 0);
}

/** Reads minutes held as decimal text; what is no number counts as 0. */
export function toMinutes(text: string | null | undefined): number {
  return Number(text) || 0;
}

/** The same in whole milliseconds. */
export function toBreakDuration(text: string | null | undefined): number {
  return Math.max(0, Math.round(toMinutes(text) * MINUTE_MS));
}

const TENTH_OF_A_MINUTE = MINUTE_MS / 10;

/** The shortest piece comes first, so that the longest takes what the others could not hold or rounded away. */
function shareBreak(duration: number, pieces: readonly TimeSpan[]): number[] {
  const shares = pieces.map((piece) => Math.min(Math.max(0, duration), lengthOf(piece)));
  if (duration <= 0 || pieces.length === 1) return shares;
  const byLength = pieces
    .map((piece, index) => ({ index, length: lengthOf(piece) }))
    .sort((a, b) => a.length - b.length);
  let left = duration;
  let takers = pieces.length;
  for (const { index, length } of byLength) {
    const even = takers === 1 ? left : Math.round(left / takers / TENTH_OF_A_MINUTE) * TENTH_OF_A_MINUTE;
    const share = Math.min(even, length, left);
    shares[index] = share;
    left -= share;
    takers--;
  }
  return shares;
}

function withLunchTime(workDay: WorkDaySegment, piece: WorkDayPieceSpan, share: number): WorkDaySegment {
  return toSegment(workDay, piece, lengthOf(piece) - share, String(share / MINUTE_MS), null);
}

/** The earliest start of a company can move a start behind its end. */
function lengthOf({ start, end }: TimeSpan): number {
  return Math.max(0, end.ms - start.ms);
}

/** A piece that no window claimed keeps the rates of what it was cut from. */
function toSegment(
  workDay: WorkDaySegment,
  piece: WorkDayPieceSpan,
  duration: number,
  lunchTime: string,
  breaks: WorkDayBreak[] | null,
): WorkDaySegment {
  return {
    employeeID: workDay.employeeID,
    queryDate: workDay.queryDate,
    overnightStartDate: workDay.overnightStartDate,
    startTime: piece.start,
    endTime: piece.end,
    duration,
    lunchTime,
    breaks,
    laborRate: piece.laborRate ?? workDay.laborRate,
    billableRate: piece.billableRate ?? workDay.billableRate,
    taskId: piece.taskId ?? workDay.taskId,
  };
}

/** A minute that lies in two breaks counts once. */
function coveredBy(breaks: readonly (WorkDayBreak & { duration: number })[]): number {
  const spans = breaks
    .map(({ startTime, duration }) => ({ start: instantOf(startTime), duration }))
    .sort((one, other) => one.start - other.start);
  let covered = 0;
  let reached = -Infinity;
  for (const { start, duration } of spans) {
    covered += Math.max(0, start + duration - Math.max(start, reached));
    reached = Math.max(reached, start + duration);
  }
  return covered;
}

/** The part of a break inside a span; where it began or ended stays with the piece that holds that moment. */
function cutBreak(
  start: OffsetTime,
  end: OffsetTime,
  workDayBreak: WorkDayBreak,
): (WorkDayBreak & { duration: number })[] {
  const breakStart = parseTime(workDayBreak.startTime);
  const breakEnd = parseTime(workDayBreak.endTime);
  const overlap = breakStart && breakEnd && findDatesOverlap(start, end, breakStart, breakEnd);
  if (!overlap) return [];
  const { startPosition, startAddress, endPosition, endAddress } = workDayBreak;
  return [
    {
      startTime: overlap.start,
      endTime: overlap.end,
      duration: overlap.endMoment.ms - overlap.startMoment.ms,
      ...(breakStart.ms >= start.ms ? { startPosition, startAddress } : {}),
      ...(breakEnd.ms <= end.ms ? { endPosition, endAddress } : {}),
    },
  ];
}
