import { DAY_MS, daysBetween, parseTime, wallClock } from '@/domain/dates/dates';
import type { DateRange } from '@/domain/records/dateRange';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import { dateRangeIteration } from '@/domain/utils/collections';

export const DAY_WIDTH = 70;

/** One bar: a run of days, or the hours of one day. */
export interface Segment {
  request: TimeOffRequest;
  /** In days from the start of the range. */
  offset: number;
  width: number;
  /** The days of the range that it covers. */
  days: DateRange;
  /** The request begins, or ends, with this bar and not outside the range. */
  isStart: boolean;
  isEnd: boolean;
}

export interface TimelineRow {
  userId: string;
  requests: Segment[];
}

export interface Timeline {
  days: string[];
  /** In the order of their first leave. */
  rows: TimelineRow[];
  /** The first day with leave, in days from the start of the range. */
  firstOffset: number;
}

/** Lays the approved requests of a range out by member. */
export function buildTimeline(requestsByDay: Readonly<Record<string, TimeOffRequest[]>>, range: DateRange): Timeline {
  const days: string[] = [];
  dateRangeIteration(range, (day) => days.push(day));
  const rows = new Map<string, Segment[]>();
  for (const request of new Set(days.flatMap((day) => requestsByDay[day] ?? []))) {
    if (request.approvalStatus !== 'approved') continue;
    rows.set(request.submittedBy, [...(rows.get(request.submittedBy) ?? []), ...toSegments(request, range)]);
  }
  const [first] = rows.values();
  return {
    days,
    rows: Array.from(rows, ([userId, requests]) => ({ userId, requests })),
    firstOffset: Math.floor(first?.[0]?.offset ?? 0),
  };
}

/** Where the grid scrolls by itself: to a day inside the range, else to the first bar. */
export function getScrollTarget(range: DateRange, firstOffset: number, date?: string): number {
  const isInside = date !== undefined && date > range.start && date < range.end;
  return Math.max(0, (isInside ? daysBetween(range.start, date) : firstOffset) * DAY_WIDTH - 1);
}

function toSegments(request: TimeOffRequest, range: DateRange): Segment[] {
  const shown = request.days.filter((day) => day >= range.start && day <= range.end);
  const segment = (start: string, end: string, shift: number, length: number): Segment => ({
    request,
    offset: daysBetween(range.start, start) + shift,
    width: length * DAY_WIDTH,
    days: { start, end },
    isStart: start === request.days[0],
    isEnd: end === request.days.at(-1),
  });
  const [from, to] = [parseTime(request.startTime), parseTime(request.endTime)];
  if (from && to) return shown.map((day) => segment(day, day, wallClock(from).hour() / 24, (to.ms - from.ms) / DAY_MS));
  const [first, last] = [shown[0], shown.at(-1)];
  return first && last ? [segment(first, last, 0, shown.length)] : [];
}
