import {
  atClock,
  type DateInput,
  HOUR_MS,
  MINUTE_MS,
  type OffsetTime,
  parseTime,
  startOfMinute,
  toTimeText,
} from './dates';

/** The span between two parsed times. */
export interface TimeSpan {
  start: OffsetTime;
  end: OffsetTime;
}

/** The common part of two spans, at whole minutes. */
export interface TimeOverlap {
  start: string;
  end: string;
  startMoment: OffsetTime;
  endMoment: OffsetTime;
}

/** A daily time window ("HH:mm" or "HH:mm:ss"), or a span between two times. */
export interface TimeWindow {
  startTime?: string | null;
  endTime?: string | null;
  startDate?: string | null;
  endDate?: string | null;
}

/** What a range can be reduced by: breaks and task runs name their ends differently. */
export interface Removal {
  start?: DateInput | null;
  end?: DateInput | null;
  startTime?: DateInput | null;
  endTime?: DateInput | null;
}

/** Spans that only touch have nothing in common. */
export function findDatesOverlap(
  startA: DateInput,
  endA: DateInput,
  startB: DateInput,
  endB: DateInput,
): TimeOverlap | null {
  const [a, b] = [parseSpan(startA, endA), parseSpan(startB, endB)];
  return a && b && toOverlap(findCommonSpan(a, b));
}

/** Whether span A reaches beyond span B; never when a time is missing. */
export function dateRangeUncontained(
  a: { startTime?: string | null; endTime?: string | null },
  b: { startTime?: string | null; endTime?: string | null },
): boolean {
  const [inner, outer] = [parseSpan(a.startTime, a.endTime), parseSpan(b.startTime, b.endTime)];
  return inner !== null && outer !== null && (inner.end.ms > outer.end.ms || inner.start.ms < outer.start.ms);
}

/** What is left of a range, in time order, once all removals are taken out of it. */
export function subtractDateRanges(
  range: { start: DateInput; end: DateInput },
  removals: readonly Removal[],
): TimeSpan[] {
  const span = parseSpan(range.start, range.end);
  const taken = removals.flatMap(
    (removal) => parseSpan(removal.start ?? removal.startTime, removal.end ?? removal.endTime) ?? [],
  );
  return span ? subtractSpans(span, taken) : [];
}

/** The part of a span inside a daily time window, which runs into the next day when it ends at or before its start. */
export function findTimeOverlap(
  start: DateInput,
  end: DateInput,
  startHour: number,
  startMinute: number,
  endHour: number,
  endMinute: number,
): TimeOverlap | null {
  const span = parseSpan(start, end);
  return span && toOverlap(findDailySpan(span, startHour * 60 + startMinute, endHour * 60 + endMinute));
}

// The same for parsed times. Totals cut tens of thousands of spans, so nothing is written and read again in between.

export function findWindowSpan(span: TimeSpan, window: TimeWindow): TimeSpan | null {
  if (window.startTime && window.endTime) {
    return findDailySpan(span, toClockMinutes(window.startTime), toClockMinutes(window.endTime));
  }
  const other = parseSpan(window.startDate, window.endDate);
  return other && findCommonSpan(span, other);
}

export function findCommonSpan(a: TimeSpan, b: TimeSpan): TimeSpan | null {
  const start = b.start.ms > a.start.ms ? b.start : a.start;
  const end = b.end.ms < a.end.ms ? b.end : a.end;
  const apart = a.end.ms <= b.start.ms || b.end.ms <= a.start.ms || end.ms < start.ms;
  return apart ? null : { start: startOfMinute(start), end: startOfMinute(end) };
}

export function subtractSpans(span: TimeSpan, taken: readonly TimeSpan[]): TimeSpan[] {
  let pieces = [span];
  for (const { start, end } of taken) {
    if (end.ms <= span.start.ms || start.ms >= span.end.ms) continue;
    const rest: TimeSpan[] = [];
    for (const piece of pieces) {
      if (piece.start.ms >= end.ms || piece.end.ms <= start.ms) {
        rest.push(piece);
        continue;
      }
      if (piece.start.ms < start.ms) rest.push({ start: piece.start, end: start });
      if (piece.end.ms > end.ms) rest.push({ start: end, end: piece.end });
    }
    pieces = rest;
  }
  return pieces;
}

/**
 * When the clocks at the place of a span show so many minutes past midnight, on its first day or `days` after it. Ends
 * whose offsets differ tell that the clocks changed in between.
 */
export function atClockOfSpan(span: TimeSpan, minutes: number, days: number): OffsetTime {
  const time = atClock(span.start, 0, minutes, days);
  const change = span.start.offset === span.end.offset ? undefined : findClockChange(span);
  if (change === undefined || time.ms <= change) return time;
  const { offset } = span.end;
  return { ms: Math.max(change, time.ms - (offset - time.offset) * MINUTE_MS), offset };
}

/** A moment of a span, by the clock that its place has then. The device knows it to the minute where its own clocks agree. */
export function momentOfSpan(span: TimeSpan, ms: number): OffsetTime {
  const { start, end } = span;
  if (start.offset === end.offset) return { ms, offset: start.offset };
  const here = parseTime(ms);
  if (here && [start, end].every((time) => parseTime(time.ms)?.offset === time.offset)) return here;
  const change = findClockChange(span);
  return { ms, offset: change !== undefined && ms >= change ? end.offset : start.offset };
}

/** Records name no time zone, but nearly everywhere clocks change by an hour, and within an hour of two at night. */
function findClockChange({ start, end }: TimeSpan): number | undefined {
  if (Math.abs(end.offset - start.offset) > 60) return undefined;
  const nights = [1, 0].map((days) => atClock(start, 2, 0, days).ms);
  return nights.find((night) => night >= start.ms - HOUR_MS && night <= end.ms + HOUR_MS);
}

const DAYS_OF_A_WINDOW = [0, -1, 1];

/** Only one occurrence of the window counts: that of the span's first day, else of the day before, else of the day after. */
function findDailySpan(span: TimeSpan, startMinutes: number, endMinutes: number): TimeSpan | null {
  for (const day of DAYS_OF_A_WINDOW) {
    const start = atClockOfSpan(span, startMinutes, day);
    if (start.ms >= span.end.ms) continue;
    const end = atClockOfSpan(span, endMinutes, endMinutes > startMinutes ? day : day + 1);
    if (end.ms > span.start.ms) return findCommonSpan(span, { start, end });
  }
  return null;
}

/** "H:mm" or "HH:mm", perhaps with seconds. Read by position: every piece of a work day asks for it. */
function toClockMinutes(clock: string): number {
  const colon = clock.indexOf(':');
  const hours = digitAt(clock, colon - 2) * 10 + digitAt(clock, colon - 1);
  return hours * 60 + digitAt(clock, colon + 1) * 10 + digitAt(clock, colon + 2);
}

function digitAt(text: string, place: number): number {
  return place < 0 ? 0 : text.charCodeAt(place) - 48;
}

function parseSpan(start: DateInput | null | undefined, end: DateInput | null | undefined): TimeSpan | null {
  const from = parseTime(start);
  const to = parseTime(end);
  return from && to && { start: from, end: to };
}

function toOverlap(span: TimeSpan | null): TimeOverlap | null {
  return (
    span && { start: toTimeText(span.start), end: toTimeText(span.end), startMoment: span.start, endMoment: span.end }
  );
}
