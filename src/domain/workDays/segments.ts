import {
  distributeBreaks,
  distributeEmptyLunchTime,
  distributeLunchTime,
  type PieceRates,
  toBreakDuration,
  toMinutes,
  type WorkDayPieceSpan,
  type WorkDaySegment,
} from '../pay/breakShares';
import { instantOf, MINUTE_MS, parseTime, weekdayOfEnd, weekdayOfTime } from '../dates/dates';
import {
  atClockOfSpan,
  findCommonSpan,
  findWindowSpan,
  subtractSpans,
  type TimeSpan,
  type TimeWindow,
} from '../dates/timeSpans';

/**
 * What cuts a work day: a daily time window, weekdays, both, or a span such as a task run. The pieces it claims take its
 * rates.
 */
export interface WorkDayWindow extends TimeWindow, PieceRates {
  /** 0 Sunday. */
  days?: readonly number[] | null;
}

export interface WorkDayCut {
  /** The pieces that windows claimed, in the order of the windows. */
  overlaps: WorkDaySegment[];
  /** The rest, in time order. */
  remaining: WorkDaySegment[];
  /** All of them, in time order. */
  combined: WorkDaySegment[];
}

/**
 * Cuts a work day by windows; where windows overlap each other, the earlier in the list wins. Break minutes without times
 * are shared by all pieces, or first by the claimed ones ("overlaps") or by the rest ("remaining").
 */
export function findWorkDayOverlap(
  workDay: WorkDaySegment,
  windows: readonly WorkDayWindow[],
  options: { distributeLunchTime?: 'all' | 'overlaps' | 'remaining' } = {},
): WorkDayCut {
  const start = parseTime(workDay.startTime);
  const end = parseTime(workDay.endTime);
  if (!start || !end) return { overlaps: [], remaining: [], combined: [] };

  const claimed: WorkDayPieceSpan[] = [];
  for (const window of windows) {
    const { laborRate, billableRate, taskId } = window;
    for (const overlap of findWindowSpans({ start, end }, window)) {
      for (const piece of subtractSpans(overlap, claimed)) {
        claimed.push({ start: piece.start, end: piece.end, laborRate, billableRate, taskId });
      }
    }
  }
  // A piece that was cut before and that no window touches is as it should be.
  if (claimed.length === 0 && workDay.startTime === start) {
    return { overlaps: [], remaining: [workDay], combined: [workDay] };
  }
  const unclaimed = subtractSpans({ start, end }, claimed);
  const [overlaps, remaining] = shareBreaks(workDay, claimed, unclaimed, options.distributeLunchTime ?? 'all');
  return { overlaps, remaining, combined: sortByStart([...remaining, ...overlaps]) };
}

/** Whether a window claims any of a segment. */
export function isTouched({ startTime, endTime }: WorkDaySegment, window: WorkDayWindow): boolean {
  const start = parseTime(startTime);
  const end = parseTime(endTime);
  return start !== null && end !== null && findWindowSpans({ start, end }, window).length > 0;
}

function findWindowSpans(span: TimeSpan, window: WorkDayWindow): TimeSpan[] {
  const { days, startTime, endTime } = window;
  if (!days) {
    const overlap = findWindowSpan(span, window);
    return overlap ? [overlap] : [];
  }
  const startWeekday = weekdayOfTime(span.start);
  const endWeekday = weekdayOfEnd(span.end);
  return days.flatMap((weekday) => {
    if (weekday !== startWeekday && weekday !== endWeekday) return [];
    if (startTime && endTime) return findWindowSpan(span, window) ?? [];
    const day = (weekday - startWeekday + 7) % 7;
    return findCommonSpan(span, { start: atClockOfSpan(span, 0, day), end: atClockOfSpan(span, 0, day + 1) }) ?? [];
  });
}

function shareBreaks(
  workDay: WorkDaySegment,
  claimed: WorkDayPieceSpan[],
  unclaimed: WorkDayPieceSpan[],
  sharedBy: 'all' | 'overlaps' | 'remaining',
): [overlaps: WorkDaySegment[], remaining: WorkDaySegment[]] {
  if (workDay.breaks) {
    const withBreaks = distributeBreaks(workDay, workDay.breaks);
    return [claimed.map(withBreaks), unclaimed.map(withBreaks)];
  }
  const minutes = toMinutes(workDay.lunchTime);
  if (sharedBy === 'overlaps') return shareInOrder(workDay, minutes, claimed, unclaimed);
  if (sharedBy === 'remaining') {
    const [remaining, overlaps] = shareInOrder(workDay, minutes, unclaimed, claimed);
    return [overlaps, remaining];
  }
  const { overlapsWithLunches, remainingWithLunches } = distributeLunchTime(minutes, claimed, unclaimed, workDay);
  return [overlapsWithLunches, remainingWithLunches];
}

/** The others take only what the first cannot hold: a task that ran all day must not turn the break into paid time. */
function shareInOrder(
  workDay: WorkDaySegment,
  minutes: number,
  first: readonly WorkDayPieceSpan[],
  others: readonly WorkDayPieceSpan[],
): [first: WorkDaySegment[], others: WorkDaySegment[]] {
  const taken = distributeLunchTime(minutes, first, [], workDay).overlapsWithLunches;
  const left = taken.reduce(
    (rest, { lunchTime }) => rest - toBreakDuration(lunchTime),
    Math.round(minutes * MINUTE_MS),
  );
  if (left <= 0) return [taken, others.map((piece) => distributeEmptyLunchTime(workDay, piece))];
  return [taken, distributeLunchTime(left / MINUTE_MS, others, [], workDay).overlapsWithLunches];
}

/** By moment, not by text: on the night of a clock change the texts of one shift carry two offsets. */
function sortByStart(segments: WorkDaySegment[]): WorkDaySegment[] {
  return segments.sort((a, b) => instantOf(a.startTime) - instantOf(b.startTime));
}
