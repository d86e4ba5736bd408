import { dateRangeIteration } from '../utils/collections';
import { DAY_MS, HOUR_MS, MINUTE_MS, parseTime } from '../dates/dates';
import { generateUid } from '../utils/ids';
import type { DailyBalance, SpanOfDay, TimeOffRequest, TimeOffUnit } from '../records/timeOff';
import { roundAmount } from './amounts';

/** A new request before anything is chosen. */
export function generateDefaultTimeOffRequestState(submittedBy: string): TimeOffRequest {
  return {
    id: generateUid(),
    policy: '',
    note: '',
    days: [],
    spanOfDay: null,
    startDate: '',
    endDate: '',
    startTime: null,
    endTime: null,
    requiresApproval: false,
    approvalStatus: null,
    approvalNote: '',
    submittedBy,
    approvedBy: '',
    createdAt: 0,
    updatedAt: 0,
    balanceUsed: 0,
    dailyBalance: {},
    timeUnit: 'hours',
    dateRange: [],
  };
}

/** What a request takes, day by day. */
export interface RequestBalances {
  days: string[];
  dailyBalance: Record<string, DailyBalance>;
  balanceUsed: number;
  /** What the balance covers, and what goes beyond it. */
  paidBalance: number;
  unpaidBalance: number;
}

/** Spreads a request over its days; the first ones are paid from what is available. A saved one keeps its own split. */
export function getBalancesFromRequest(
  request: TimeOffRequest,
  available: number,
  timeUnit: TimeOffUnit,
): RequestBalances {
  const { startDate, endDate, createdAt } = request;
  if (createdAt) return withTotals(request.days, request.dailyBalance, request.balanceUsed);
  const amount = startDate ? getDailyAmount(request, timeUnit) : null;
  if (amount === null) return withTotals([], {}, 0);

  const days: string[] = [];
  const dailyBalance: Record<string, DailyBalance> = {};
  let remaining = available;
  dateRangeIteration({ start: startDate, end: endDate || startDate }, (day) => {
    const paid = roundAmount(Math.min(amount, Math.max(0, remaining)));
    days.push(day);
    dailyBalance[day] = { paid, unpaid: roundAmount(amount - paid) };
    remaining -= amount;
  });
  return withTotals(days, dailyBalance, roundAmount(amount * days.length));
}

export function spanToPercent(spanOfDay: SpanOfDay | null): number {
  if (spanOfDay === '3/4') return 0.75;
  if (spanOfDay === '1/2') return 0.5;
  return spanOfDay === '1/4' ? 0.25 : 1;
}

/** Null while a time is missing. Only whole hours count. */
function getDailyAmount(request: TimeOffRequest, timeUnit: TimeOffUnit): number | null {
  if (timeUnit !== 'hours') return spanToPercent(request.spanOfDay);
  const span = getClockSpan(request);
  return span && Math.max(0, Math.floor((span.end - span.start) / HOUR_MS));
}

/**
 * The hours of a request by the clock, in milliseconds since midnight; null while a time is missing. They are picked on any
 * date, perhaps one whose clocks are changed, and stand for each day of the request.
 */
export function getClockSpan({ startTime, endTime }: Pick<TimeOffRequest, 'startTime' | 'endTime'>) {
  const [from, to] = [startTime, endTime].map((time) => {
    const parsed = parseTime(time);
    return parsed && parsed.ms + parsed.offset * MINUTE_MS;
  });
  if (from == null || to == null) return null;
  const start = from % DAY_MS;
  return { start, end: start + to - from };
}

function withTotals(days: string[], dailyBalance: Record<string, DailyBalance>, balanceUsed: number): RequestBalances {
  const total = (part: keyof DailyBalance) =>
    roundAmount(Object.values(dailyBalance).reduce((sum, day) => sum + (day[part] ?? 0), 0));
  return { days, dailyBalance, balanceUsed, paidBalance: total('paid'), unpaidBalance: total('unpaid') };
}
