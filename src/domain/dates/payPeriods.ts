import { DateRangeModes, PayPeriods } from '../constants';
import {
  addDays,
  addMonths,
  type DateInput,
  dayFromNumber,
  dayNumber,
  dayOfMonth,
  daysBetween,
  endOfMonth,
  startOfMonth,
  toDay,
  weekdayOf,
  weekdayOfNumber,
} from './dates';
import type { CutOffs, DateRange } from '../records/dateRange';

const LAST_DAY = 'LAST_DAY';

type MaybeCutOffs = CutOffs | null | undefined;

/** The pay period that holds a day. Without cut-offs a company has none: the empty range. */
export function findPayPeriodRange(
  day: DateInput | null | undefined,
  payPeriod: string | null | undefined,
  cutOffs: MaybeCutOffs,
): DateRange {
  if (!cutOffs?.length) return { start: '', end: '' };
  switch (payPeriod) {
    case PayPeriods.WEEKLY:
      return findWeeklyCutOffs(day, cutOffs);
    case PayPeriods.BI_WEEKLY:
      return findBiWeeklyCutOffs(day, cutOffs);
    case PayPeriods.TWICE_MONTHLY:
      return findTwiceMonthlyCutOffs(day, cutOffs);
    case PayPeriods.BEFORE_END_OF_MONTH:
      return findBeforeEndOfMonthCutOffs(day, cutOffs);
    default:
      return findMonthlyCutOffs(day, cutOffs);
  }
}

export function findWeeklyCutOffs(day: DateInput | null | undefined, cutOffs: CutOffs): DateRange {
  const end = nextWeekday(toDay(day), Number(cutOffs[0]));
  return { start: addDays(end, -6), end };
}

export function findBiWeeklyCutOffs(day: DateInput | null | undefined, cutOffs: CutOffs): DateRange {
  const anchor = toDay(cutOffs[0]);
  let end = nextWeekday(toDay(day), weekdayOf(anchor));
  if (daysBetween(anchor, end) % 14 !== 0) end = addDays(end, 7);
  return { start: addDays(end, -13), end };
}

export function findTwiceMonthlyCutOffs(day: DateInput | null | undefined, cutOffs: CutOffs): DateRange {
  const date = toDay(day);
  const first = Number(cutOffs[0]);
  const toLastDay = cutOffs[1] === LAST_DAY;
  const second = Number(cutOffs[1]);
  if (dayOfMonth(date) <= first) {
    const start = toLastDay ? startOfMonth(date) : dayInMonth(addMonths(date, -1), second + 1);
    return { start, end: dayInMonth(date, first) };
  }
  if (dayOfMonth(date) > second) {
    return { start: dayInMonth(date, second + 1), end: dayInMonth(addMonths(date, 1), first) };
  }
  return { start: dayInMonth(date, first + 1), end: toLastDay ? endOfMonth(date) : dayInMonth(date, second) };
}

export function findMonthlyCutOffs(day: DateInput | null | undefined, cutOffs: CutOffs): DateRange {
  const date = toDay(day);
  if (cutOffs[0] === LAST_DAY) return findMonthlyRange(date);
  const last = Number(cutOffs[0]) + 1;
  if (dayOfMonth(date) <= last) {
    return { start: dayInMonth(addMonths(date, -1), last + 1), end: dayInMonth(date, last) };
  }
  return { start: dayInMonth(date, last + 1), end: dayInMonth(addMonths(date, 1), last) };
}

export function findBeforeEndOfMonthCutOffs(day: DateInput | null | undefined, cutOffs: CutOffs): DateRange {
  const date = toDay(day);
  const cutOff = (months: number) => addDays(endOfMonth(addMonths(date, months)), -Number(cutOffs[0]));
  return date <= cutOff(0)
    ? { start: addDays(cutOff(-1), 1), end: cutOff(0) }
    : { start: addDays(cutOff(0), 1), end: cutOff(1) };
}

/** The pay period after a given one; a kind or cut-offs that say nothing leave the range as it is. */
export function incrementPayPeriod(range: DateRange, payPeriod: string | undefined, cutOffs: MaybeCutOffs): DateRange {
  if (!payPeriodIsValid(payPeriod) || !cutOffs?.length) return range;
  return findPayPeriodRange(addDays(range.end, 1), payPeriod, cutOffs);
}

export function decrementPayPeriod(range: DateRange, payPeriod: string | undefined, cutOffs: MaybeCutOffs): DateRange {
  if (!payPeriodIsValid(payPeriod) || !cutOffs?.length) return range;
  return findPayPeriodRange(addDays(range.start, -1), payPeriod, cutOffs);
}

export function payPeriodIsValid(value: unknown): value is PayPeriods {
  return Object.values<unknown>(PayPeriods).includes(value);
}

export function findMonthlyRange(day?: DateInput | null): DateRange {
  const date = toDay(day);
  return { start: startOfMonth(date), end: endOfMonth(date) };
}

export function incrementMonthlyRange(range: DateRange): DateRange {
  return stepMonths(range, 1);
}

export function decrementMonthlyRange(range: DateRange): DateRange {
  return stepMonths(range, -1);
}

export function incrementDateRange(
  range: DateRange,
  mode: DateRangeModes,
  payPeriod: string | undefined,
  cutOffs: MaybeCutOffs,
): DateRange {
  return mode === DateRangeModes.payPeriod
    ? incrementPayPeriod(range, payPeriod, cutOffs)
    : incrementMonthlyRange(range);
}

export function decrementDateRange(
  range: DateRange,
  mode: DateRangeModes,
  payPeriod: string | undefined,
  cutOffs: MaybeCutOffs,
): DateRange {
  return mode === DateRangeModes.payPeriod
    ? decrementPayPeriod(range, payPeriod, cutOffs)
    : decrementMonthlyRange(range);
}

/**
 * First and last day of the week in which a day's overtime is counted, joined by "-". It ends with the pay period where
 * that is made of weeks, else on Saturday.
 */
export function getWorkWeekId(payPeriod: string | undefined, cutOffs: MaybeCutOffs, day?: DateInput | null): string {
  const date = dayNumber(toDay(day));
  const end = date + daysUntil(date, lastWeekday(payPeriod, cutOffs));
  return `${dayFromNumber(end - 6)}-${dayFromNumber(end)}`;
}

function lastWeekday(payPeriod: string | undefined, cutOffs: MaybeCutOffs): number {
  const cutOff = cutOffs?.[0];
  const monthly =
    payPeriod === PayPeriods.MONTHLY ||
    payPeriod === PayPeriods.TWICE_MONTHLY ||
    payPeriod === PayPeriods.BEFORE_END_OF_MONTH;
  if (monthly || cutOff == null) return 6;
  return payPeriod === PayPeriods.WEEKLY ? Number(cutOff) : weekdayOfNumber(dayNumber(toDay(cutOff)));
}

/** The first day on or after a day that falls on the weekday. */
function nextWeekday(day: string, weekday: number): string {
  const date = dayNumber(day);
  return dayFromNumber(date + daysUntil(date, weekday));
}

function daysUntil(date: number, weekday: number): number {
  return (weekday - weekdayOfNumber(date) + 7) % 7;
}

/** Runs on into the next month past the month's length. */
function dayInMonth(month: string, date: number): string {
  return addDays(startOfMonth(month), date - 1);
}

function stepMonths(range: DateRange, months: number): DateRange {
  return {
    start: startOfMonth(addMonths(range.start, months)),
    end: endOfMonth(addMonths(range.end, months)),
  };
}
