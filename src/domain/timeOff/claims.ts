import { DAY_MS, daysBetween } from '../dates/dates';
import type { TimeOffRequest } from '../records/timeOff';
import { getClockSpan, spanToPercent } from './requests';

// What the editor and the server both ask of a new request.

export const MOST_LEAVE_DAYS = 366;

/** Whether a request has real days, in order, and no more than a year of them. */
export function hasValidDays({ startDate, endDate }: Pick<TimeOffRequest, 'startDate' | 'endDate'>): boolean {
  const length = daysBetween(startDate, endDate || startDate) + 1;
  return length >= 1 && length <= MOST_LEAVE_DAYS;
}

/** Whether the times of a request in hours are there, in order, and no more than a day apart. */
export function hasValidTimes(request: Pick<TimeOffRequest, 'startTime' | 'endTime'>): boolean {
  const span = getClockSpan(request);
  return span !== null && span.end >= span.start && span.end - span.start <= DAY_MS;
}

/** Whether a request asks for time that its submitter has off already, or has asked for, under any policy. */
export function isBookedTwice(request: TimeOffRequest, requests: readonly TimeOffRequest[]): boolean {
  const others = requests.filter(
    ({ id, submittedBy, approvalStatus }) =>
      id !== request.id && submittedBy === request.submittedBy && approvalStatus !== 'denied',
  );
  return request.days.some((day) => {
    const taken = others.filter(({ days }) => days.includes(day));
    return taken.length > 0 && !fitsIntoDay(request, taken);
  });
}

function fitsIntoDay(request: TimeOffRequest, taken: readonly TimeOffRequest[]): boolean {
  const all = [request, ...taken];
  const inHours = all.filter(({ timeUnit }) => timeUnit === 'hours');
  const share = all.reduce((sum, one) => sum + (one.timeUnit === 'hours' ? 0 : spanToPercent(one.spanOfDay)), 0);
  if (inHours.length === 0) return share <= 1;
  if (share >= 1) return false;
  return request.timeUnit !== 'hours' || !inHours.some((other) => other !== request && hoursOverlap(request, other));
}

function hoursOverlap(one: TimeOffRequest, other: TimeOffRequest): boolean {
  const [a, b] = [getClockSpan(one), getClockSpan(other)];
  return a !== null && b !== null && a.start < b.end && b.start < a.end;
}
