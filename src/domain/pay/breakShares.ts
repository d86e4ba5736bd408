import { type DateInput, MINUTE_MS, type OffsetTime, parseTime } from '../dates/dates';
import { round } from './laborRates';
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
  segment: Pick<WorkDaySegment, 'lunchTime'>,
  settings: PaidBreakSettings | null | undefined,
  alreadyPaid: number,
): number {
  if (!settings?.enabled) return 0;
  const breakDuration = toMinutes(segment.lunchTime) * MINUTE_MS;
  if (settings.allPaid) return breakDuration;
  return Math.max(0, Math.min(toMinutes(settings.durationMins) * MINUTE_MS - alreadyPaid, breakDuration));
}

/** Finds the breaks, or parts of them, that lie in a span. */
export function assignBreaks(
  start: OffsetTime,
  end: OffsetTime,
  breaks: readonly WorkDayBreak[],
): { duration: number; lunchTime: string; breaks: WorkDayBreak[] | null } {
  const inside = breaks.flatMap((workDayBreak) => cutBreak(start, end, workDayBreak));
  const length = end.ms - start.ms;
  if (inside.length === 0) return { duration: length, lunchTime: '0', breaks: null };
  const breakDuration = inside.reduce((sum, { duration }) => sum + duration, 0);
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
  return (piece) => {
    const share = assignBreaks(piece.start, piece.end, breaks);
    return toSegment(workDay, piece, share.duration, share.lunchTime, share.breaks);
  };
}

/**
 * Shares break minutes that were recorded without times evenly among all pieces. A piece shorter than its share takes only
 * its own length, and the others share the rest.
 */
export function distributeLunchTime(
  minutes: number,
  claimed: readonly WorkDayPieceSpan[],
  unclaimed: readonly WorkDayPieceSpan[],
  workDay: WorkDaySegment,
  extra = 0,
): { overlapsWithLunches: WorkDaySegment[]; remainingWithLunches: WorkDaySegment[] } {
  const shares = shareMinutes(minutes, [...claimed, ...unclaimed], extra);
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

function shareMinutes(minutes: number, pieces: readonly TimeSpan[], extra: number): number[] {
  const evenShare = round(minutes / pieces.length);
  for (let added = extra; ;) {
    const share = round(evenShare + added);
    let missing = minutes;
    let uncapped = 0;
    const shares = pieces.map(({ start, end }) => {
      const length = round((end.ms - start.ms) / MINUTE_MS);
      const given = Math.min(share, length);
      missing -= given;
      if (length >= share) uncapped++;
      return given;
    });
    const more = missing > 0 && uncapped > 0 ? round(missing / uncapped) : 0;
    if (more <= 0) return shares;
    added += more;
  }
}

function withLunchTime(workDay: WorkDaySegment, piece: WorkDayPieceSpan, minutes: number): WorkDaySegment {
  const duration = Math.max(0, Math.round(piece.end.ms - piece.start.ms - minutes * MINUTE_MS));
  return toSegment(workDay, piece, duration, String(minutes), null);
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
