import {
  distributeBreaks,
  distributeEmptyLunchTime,
  distributeLunchTime,
  type PieceRates,
  toMinutes,
  type WorkDayPieceSpan,
  type WorkDaySegment,
} from './breakShares';
import { atClock, parseTime, weekdayOfTime } from './dates';
import { findCommonSpan, findWindowSpan, subtractSpans, type TimeSpan, type TimeWindow } from './timeSpans';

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
 * are shared by all pieces, by the claimed ones ("overlaps") or by the rest ("remaining").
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

function findWindowSpans(span: TimeSpan, window: WorkDayWindow): TimeSpan[] {
  const { days, startTime, endTime } = window;
  if (!days) {
    const overlap = findWindowSpan(span, window);
    return overlap ? [overlap] : [];
  }
  const startWeekday = weekdayOfTime(span.start);
  const endWeekday = weekdayOfTime(span.end);
  return days.flatMap((weekday) => {
    if (weekday !== startWeekday && weekday !== endWeekday) return [];
    if (startTime && endTime) return findWindowSpan(span, window) ?? [];
    const time = weekday === startWeekday ? span.start : span.end;
    return findCommonSpan(span, { start: atClock(time, 0, 0), end: atClock(time, 0, 0, 1) }) ?? [];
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
  const withoutBreaks = (piece: WorkDayPieceSpan) => distributeEmptyLunchTime(workDay, piece);
  const shared = distributeLunchTime(
    toMinutes(workDay.lunchTime),
    sharedBy === 'remaining' ? [] : claimed,
    sharedBy === 'overlaps' ? [] : unclaimed,
    workDay,
  );
  return [
    sharedBy === 'remaining' ? claimed.map(withoutBreaks) : shared.overlapsWithLunches,
    sharedBy === 'overlaps' ? unclaimed.map(withoutBreaks) : shared.remainingWithLunches,
  ];
}

/** By moment, not by text: on the night of a clock change the texts of one shift carry two offsets. */
function sortByStart(segments: WorkDaySegment[]): WorkDaySegment[] {
  const start = ({ startTime }: WorkDaySegment) => parseTime(startTime)?.ms ?? 0;
  return segments.sort((a, b) => start(a) - start(b));
}
