import { arrayDiff } from '../utils/collections';
import { addDays, dayFromNumber, dayNumber, weekdayOf } from '../dates/dates';
import type { DateRange } from '../records/dateRange';
import type { Schedule } from '../records/schedule';
import type { Maybe } from '../utils/types';

/** Two years. Every day of a schedule is filed on its own, so what lies beyond them does not count. */
export const MAX_SCHEDULE_DAYS = 731;

/** A master schedule covers several days; every other one is edited and deleted whole. */
export function scheduleHasMaster(schedule: Maybe<Schedule>): boolean {
  if (!schedule || schedule.startDate === schedule.endDate) return false;
  return Boolean(schedule.repeating) || schedule.weekDays?.length > 1;
}

/** The days that a schedule stands on, in ascending order. */
export function getScheduleDates(
  schedule: Maybe<Pick<Schedule, 'startDate' | 'endDate' | 'weekDays' | 'deletedDates'>>,
): string[] {
  if (!schedule) return [];
  const deleted = new Set(schedule.deletedDates);
  const { weekDays, startDate, endDate } = schedule;
  return findWeekDays(weekDays, { start: startDate, end: endDate }).filter((day) => !deleted.has(day));
}

/** Visits every day of the range that falls on one of the weekdays, as far as a schedule can reach. */
export function iterateWeekDaysInDateRange(
  weekDays: Maybe<readonly number[]>,
  range: DateRange,
  visit: (day: string) => void,
): void {
  const last = Math.min(dayNumber(range.end), dayNumber(range.start) + MAX_SCHEDULE_DAYS - 1);
  let weekDay = weekdayOf(range.start);
  for (let day = dayNumber(range.start); day <= last; day++) {
    if (weekDays?.includes(weekDay)) visit(dayFromNumber(day));
    weekDay = (weekDay + 1) % 7;
  }
}

export function dateDeletedFromMasterSchedule(schedule: Schedule, day: string): boolean {
  return Boolean(schedule.deletedDates?.includes(day));
}

export function addToScheduleDeletedDates(schedule: Schedule, day: string): Schedule {
  if (dateDeletedFromMasterSchedule(schedule, day)) return schedule;
  return { ...schedule, deletedDates: [...(schedule.deletedDates ?? []), day] };
}

/** A schedule of which no day is left: it is deleted, not saved. */
export type EmptySchedule = Omit<Schedule, 'startDate' | 'endDate'> & { startDate?: undefined; endDate?: undefined };

/** Tightens a schedule's span and weekdays to the days that really occur. */
export function adjustScheduleRange(schedule: Schedule): Schedule | EmptySchedule {
  const { startDate, endDate, ...rest } = schedule;
  // A span that ends before it starts stands for the week of its start.
  const lastOfWeek = addDays(startDate, (schedule.weekDays.at(-1) ?? 0) - weekdayOf(startDate));
  const days = getScheduleDates({ ...schedule, endDate: endDate < startDate ? lastOfWeek : endDate });
  const [first] = days;
  const last = days.at(-1);
  if (!first || !last) return { ...rest, weekDays: [] };
  const occurring = new Set(days.map(weekdayOf));
  const weekDays = schedule.weekDays.filter((weekDay) => occurring.has(weekDay));
  return { ...schedule, startDate: first, endDate: last, weekDays };
}

/**
 * The days that a change takes away from a schedule. They may include days that the new version keeps: take these days off
 * first, then put the new version's own days on.
 */
export function getDeletedScheduleDates(old: Schedule, changed: Maybe<Schedule>): string[] {
  if (!changed) return getScheduleDates(old);
  const days = arrayDiff(changed.deletedDates, old.deletedDates);
  const { startDate: start, endDate: end, weekDays } = old;
  const { startDate: newStart, endDate: newEnd } = changed;
  if (start > newEnd || end < newStart) {
    days.push(...findWeekDays(weekDays, { start, end }));
  } else {
    if (start < newStart) days.push(...findWeekDays(weekDays, { start, end: newStart }));
    if (end > newEnd) days.push(...findWeekDays(weekDays, { start: newEnd, end }));
    const common = { start: start > newStart ? start : newStart, end: end < newEnd ? end : newEnd };
    days.push(...findWeekDays(arrayDiff(weekDays, changed.weekDays), common));
  }
  return [...new Set(days)];
}

function findWeekDays(weekDays: readonly number[], range: DateRange): string[] {
  const days: string[] = [];
  iterateWeekDaysInDateRange(weekDays, range, (day) => days.push(day));
  return days;
}
