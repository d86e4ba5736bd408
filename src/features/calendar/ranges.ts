import { DateRangeModes, PayPeriods } from '@/domain/constants';
import { extrapolateDateRange } from '@/domain/dates/dateRanges';
import { addDays, type DateInput, dayOfMonth, daysBetween, toDay } from '@/domain/dates/dates';
import {
  decrementDateRange,
  findMonthlyRange,
  findPayPeriodRange,
  incrementDateRange,
  payPeriodIsValid,
} from '@/domain/dates/payPeriods';
import type { CutOffs, DateRange } from '@/domain/records/dateRange';

/** One cell of a grid of days. */
export interface CalendarDay {
  /** The day of the month, in the device's digits. */
  date: string;
  formattedDate: string;
  /** Lies outside the range and only fills its first or last week. */
  placeholder: boolean;
}

export type DateRanges = [previous: DateRange, current: DateRange, next: DateRange];

/** The range of a day between its neighbours. Months stand in where the company's pay periods are unknown. */
export function constructDateRanges(
  payPeriod: string | undefined,
  cutOffs: CutOffs | null | undefined,
  day: DateInput,
  mode: DateRangeModes,
): DateRanges {
  const usedMode = payPeriodIsValid(payPeriod) && cutOffs?.length ? mode : DateRangeModes.monthly;
  const current = findDateRange(payPeriod, cutOffs, day, usedMode);
  return [
    decrementDateRange(current, usedMode, payPeriod, cutOffs),
    current,
    incrementDateRange(current, usedMode, payPeriod, cutOffs),
  ];
}

export function findDateRange(
  payPeriod: string | undefined,
  cutOffs: CutOffs | null | undefined,
  day: DateInput,
  mode: DateRangeModes,
): DateRange {
  return mode === DateRangeModes.payPeriod ? findPayPeriodRange(day, payPeriod, cutOffs) : findMonthlyRange(day);
}

/** A weekly pay period is one row that begins on its own first day. All other rows begin on Sunday. */
export const isSingleWeek = (mode: DateRangeModes, payPeriod: string | undefined): boolean =>
  mode === DateRangeModes.payPeriod && payPeriod === PayPeriods.WEEKLY;

/** The number of cells from a grid's first one through that of the end day. */
export function numberOfVisualDates(
  mode: DateRangeModes,
  payPeriod: string | undefined,
  start: DateInput,
  end: DateInput,
): number {
  const range = { start: toDay(start), end: toDay(end) };
  const count = Math.abs(daysBetween(gridOf(range, mode, payPeriod).start, range.end)) + 1;
  return Number.isNaN(count) ? 7 : count;
}

export function buildDatesFromRange(
  start: string,
  end: string,
  mode: DateRangeModes,
  payPeriod?: string,
  locale?: string,
): CalendarDay[] {
  const grid = gridOf({ start, end }, mode, payPeriod);
  const numbers = new Intl.NumberFormat(locale);
  return Array.from({ length: daysBetween(grid.start, grid.end) + 1 }, (_, index) => {
    const day = addDays(grid.start, index);
    return { date: numbers.format(dayOfMonth(day)), formattedDate: day, placeholder: day < start || day > end };
  });
}

export const splitIntoWeeks = (days: CalendarDay[]): CalendarDay[][] =>
  Array.from({ length: Math.ceil(days.length / 7) }, (_, week) => days.slice(week * 7, week * 7 + 7));

/** The seven days of the week that a day lies in, from Sunday on. */
export function daysOfWeek(day: string): string[] {
  const { start } = extrapolateDateRange({ start: day, end: day });
  return Array.from({ length: 7 }, (_, weekday) => addDays(start, weekday));
}

const gridOf = (range: DateRange, mode: DateRangeModes, payPeriod: string | undefined): DateRange =>
  isSingleWeek(mode, payPeriod) ? range : extrapolateDateRange(range);
