import { dateRangeIteration } from '../utils/collections';
import { addDays, type DateInput, daysBetween, dayText, toDay, weekdayOf } from './dates';
import type { DateRange } from '../records/dateRange';

export const WEEKDAY_LETTERS = ['Su', 'Mo', 'Tu', 'We', 'Th', 'Fr', 'Sa'];

/** Widens a range to whole weeks, Sunday to Saturday. */
export function extrapolateDateRange(range: DateRange): DateRange {
  return { start: startOfWeek(range.start), end: addDays(startOfWeek(range.end), 6) };
}

/**
 * The days of a range's first week that lie before it. There are none when the range starts on a Sunday: the result then
 * starts where the range does.
 */
export function extrapolateStartOfWeek(range: DateRange): DateRange {
  const start = startOfWeek(range.start);
  return { start, end: start === range.start ? start : addDays(range.start, -1) };
}

/** Whether B lies within six days of the Sunday that begins A's week, on either side. */
export function inSameWeek(dayA: DateInput, dayB: DateInput): boolean {
  return Math.abs(daysBetween(startOfWeek(toDay(dayA)), toDay(dayB))) < 7;
}

/** How many times a yearly date falls within a range, the range's own first day left out. */
export function countDateOccurrences(start: DateInput, end: DateInput, month: number, date: number): number {
  const first = toDay(start);
  const last = toDay(end);
  if (!first || !last || !(month >= 1 && month <= 12 && date >= 1 && date <= 31)) {
    throw new Error('Invalid input. Ensure dates are valid and month/day are within range.');
  }
  let count = 0;
  for (let year = Number(first.slice(0, 4)); year <= Number(last.slice(0, 4)); year++) {
    const day = toDay(dayText(year, month, date));
    if (day > first && day <= last) count++;
  }
  return count;
}

/** The day before, the day and the day after: the pages of the day swiper. */
export function createDateSet(day: string): string[] {
  return [addDays(toDay(day), -1), day, addDays(toDay(day), 1)];
}

/** The entries of the range's days, in day order; days without one are left out. */
export function selectDateRangeFromMap<T>(byDay: { get(day: string): T | undefined }, range: DateRange): T[] {
  const entries: T[] = [];
  dateRangeIteration(range, (day) => {
    const entry = byDay.get(day);
    if (entry !== undefined) entries.push(entry);
  });
  return entries;
}

/** How the month calendar draws one day of a range. */
export interface PeriodMark {
  startingDay: boolean;
  endingDay: boolean;
  color: string;
  textColor?: string;
}

/** The marks of every day of a range whose ends are written in the given format. */
export function makePeriodMarkedDays(
  range: DateRange,
  format: string,
  colors: { highlight: string; bg: string; white: string },
): Record<string, PeriodMark> {
  const start = toDay(range.start, format);
  const end = toDay(range.end, format);
  const marks: Record<string, PeriodMark> = {};
  dateRangeIteration({ start, end }, (day) => {
    const startingDay = day === start;
    const endingDay = day === end;
    marks[day] =
      startingDay || endingDay
        ? { startingDay, endingDay, color: colors.highlight, textColor: colors.white }
        : { startingDay, endingDay, color: colors.bg };
  });
  return marks;
}

export function startOfWeek(day: string): string {
  return addDays(day, -weekdayOf(day));
}
