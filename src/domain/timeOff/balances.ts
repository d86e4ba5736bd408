import { addDays, type DateInput, dayOfMonth, dayText, endOfMonth, startOfMonth, toDay, yearOf } from '../dates/dates';
import type { DateRange } from '../records/dateRange';
import type { MonthDay, TimeOffBalance, TimeOffPolicy, TimeOffPolicyBalance, TimeOffRequest } from '../records/timeOff';
import { roundAmount } from './amounts';

type Balances = { get(userId: string): TimeOffBalance | undefined };

const CALENDAR_YEAR_END: MonthDay = { month: 12, day: 31 };

/** The policy year that a day lies in: from the day after one year end to the next year end. */
export function getPolicyPeriod(date: DateInput, yearEnd: MonthDay | null): DateRange {
  const day = toDay(date);
  const year = yearOf(day);
  const endsIn = day <= yearEndIn(year, yearEnd) ? year : year + 1;
  return { start: addDays(yearEndIn(endsIn - 1, yearEnd), 1), end: yearEndIn(endsIn, yearEnd) };
}

/** What a member has left of a policy on a day, today without one. */
export function userBalanceForPolicy(
  balances: Balances | null | undefined,
  policy: TimeOffPolicy | null | undefined,
  userId: string | null | undefined,
  date: DateInput = Date.now(),
): number {
  if (!balances || !policy || !userId) return 0;
  const period = getPolicyPeriod(date, policy.yearEnd);
  const isCounted = policy.balanceRollsOver ? upTo(period) : within(period);
  return balanceOn(toDay(date), policy, balances.get(userId)?.[policy.id], isCounted);
}

/** What a new request can be paid from, in its editor and on the server. */
export function getAvailableBalance(
  balances: Balances | null | undefined,
  policy: TimeOffPolicy | null | undefined,
  { submittedBy, startDate }: Pick<TimeOffRequest, 'submittedBy' | 'startDate'>,
  today: DateInput = Date.now(),
): number {
  if (!balances || !policy) return 0;
  const day = findBalanceDay(policy, startDate, toDay(today));
  const balance = userBalanceForPolicy(balances, policy, submittedBy, day);
  const later = policy.balanceRollsOver ? laterBalances(day, policy, balances.get(submittedBy)?.[policy.id]) : [];
  return Math.max(0, Math.min(balance, ...later));
}

/** Whether anybody has taken leave of a policy or was given some. Balances are sums, which have no unit of their own. */
export function isPolicyInUse(balances: Iterable<TimeOffBalance>, policyId: string): boolean {
  return [...balances].some(({ [policyId]: { used, granted } = {} }) =>
    [used, granted].some((amounts) => Object.values(amounts ?? {}).some((amount) => roundAmount(amount) !== 0)),
  );
}

/**
 * The day whose balance counts: today, or one in the other policy year that the request is booked into. Of an earlier year
 * that is the last day, and today again where what was left then has rolled over.
 */
function findBalanceDay({ yearEnd, balanceRollsOver }: TimeOffPolicy, startDate: string, today: string): string {
  const { start, end } = getPolicyPeriod(today, yearEnd);
  if (startDate > end) return startDate;
  return startDate && startDate < start && !balanceRollsOver ? getPolicyPeriod(startDate, yearEnd).end : today;
}

/** What rolls over may have been asked for already: the balance on each day of a later year on which leave begins. */
function laterBalances(day: string, policy: TimeOffPolicy, booked: TimeOffPolicyBalance = {}): number[] {
  const { end } = getPolicyPeriod(day, policy.yearEnd);
  const later = Object.keys(booked.used ?? {}).filter((key) => !isYear(key) && key > end);
  return later.map((key) => balanceOn(key, policy, booked, upTo({ start: key, end: key })));
}

function balanceOn(
  day: string,
  policy: TimeOffPolicy,
  { used, granted }: TimeOffPolicyBalance = {},
  isCounted: IsCounted,
): number {
  const period = getPolicyPeriod(day, policy.yearEnd);
  return roundAmount(accrued(policy, day, period) + sum(used, isCounted) + sum(granted, isCounted));
}

function accrued(policy: TimeOffPolicy, day: string, period: DateRange): number {
  const created = startOfMonth(policy.dateCreated);
  const start = policy.balanceRollsOver || created > period.start ? created : period.start;
  if (start > day) return 0;
  if (policy.accrues === 'monthly') return (policy.balance / 12) * (wholeMonths(start, day) + 1);
  const first = getPolicyPeriod(policy.balanceRollsOver ? policy.dateCreated : day, policy.yearEnd);
  return policy.balance * (yearOf(period.end) - yearOf(first.end) + 1);
}

/** Where the month is too short for the day, the year ends with the month. */
export function yearEndIn(year: number, yearEnd: MonthDay | null): string {
  const { month, day } = yearEnd ?? CALENDAR_YEAR_END;
  const wanted = dayText(year, month, day);
  const last = endOfMonth(dayText(year, month, 1));
  return wanted < last ? wanted : last;
}

function wholeMonths(start: string, end: string): number {
  const months = (yearOf(end) - yearOf(start)) * 12 + Number(end.slice(5, 7)) - Number(start.slice(5, 7));
  return dayOfMonth(end) < dayOfMonth(start) ? months - 1 : months;
}

type IsCounted = (key: string) => boolean;

// Keys are days, in older data also years.

const upTo =
  ({ start, end }: DateRange): IsCounted =>
  (key) =>
    key <= (isYear(key) ? start.slice(0, 4) : end);

const within =
  ({ start, end }: DateRange): IsCounted =>
  (key) =>
    isYear(key) ? key >= start.slice(0, 4) && key <= end.slice(0, 4) : key >= start && key <= end;

const isYear = (key: string) => key.length === 4;

function sum(amounts: Record<string, number> = {}, isCounted: IsCounted): number {
  return Object.entries(amounts).reduce((total, [key, amount]) => (isCounted(key) ? total + amount : total), 0);
}
