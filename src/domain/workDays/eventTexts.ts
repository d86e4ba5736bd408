import relativeTime from 'dayjs/plugin/relativeTime';
import { dayjs, parseTime, wallClock } from '../dates/dates';
import type { WorkDay } from '../records/workDay';
import { getMomentTime } from './clockTime';

dayjs.extend(relativeTime);

// What analytics events say about a work day, in English. A time that is missing stands for now.

export function workDayStartTime(workDay: WorkDay): string {
  return clockText(workDay.startTime);
}

export function workDayEndTime(workDay: WorkDay): string {
  return clockText(workDay.endTime);
}

export function workDayBreakStartTime(workDay: WorkDay): string {
  return clockText(workDay.lunchStartDate);
}

export function workDayTimeBeforeBreak(workDay: WorkDay): string {
  return spanText(workDay.startTime, workDay.lunchStartDate);
}

export function workDayLength(workDay: WorkDay): string {
  return spanText(workDay.startTime, workDay.endTime);
}

type StoredTime = string | null | undefined;

function clockText(time: StoredTime): string {
  return wallClock(getMomentTime(time, {})).format('hh:mm a');
}

function spanText(start: StoredTime, end: StoredTime): string {
  const now = Date.now();
  return dayjs(parseTime(end)?.ms ?? now).from(parseTime(start)?.ms ?? now, true);
}
