/*
 * Counts hours and costs by task, over the whole range under full pay rules and per chart point at
 * plain rates, and turns the latter into rows of numbers. The counting functions are generators:
 * nothing happens until a caller drives them, and the result is their return value, so a long
 * count can be done in slices. Days are compared as strings, which needs the year-month-day form
 * throughout.
 */
import { addDays, daysBetween, HOUR_MS } from '@/domain/dates/dates';
import type { Company } from '@/domain/records/company';
import type { DateRange } from '@/domain/records/dateRange';
import type { TotalsData } from '@/domain/records/totals';
import type { WorkDay } from '@/domain/records/workDay';
import { getValueFromCache } from '@/domain/totals/caches';
import type { WorkDayTotalsInput } from '@/domain/totals/calculateWorkDayTotals';
import { countByPerson } from '@/domain/totals/countByPerson';
import type { DataFilter } from './filters';

/** By task id. */
export type TaskTotals = Record<string, TotalsData>;

interface PayRules extends Pick<WorkDayTotalsInput, 'employees' | 'holidayCache' | 'workDayTasksCache'> {
  company: Company;
}

const MAX_POINTS = 8;

/** The range in at most eight parts of equal length; the last may be shorter. */
export const makeDateGroups = (range: DateRange): DateRange[] => splitRange(range, groupSize(range));

export function splitRange({ start, end }: DateRange, days: number): DateRange[] {
  // Both ends belong to the range, hence the + 1: 1 to 9 March are nine days, and in parts of two
  // they make five.
  return Array.from({ length: Math.ceil((daysBetween(start, end) + 1) / days) }, (_, index) => {
    // The fifth of those parts would end on 10 March and is cut back to the 9th.
    const last = addDays(start, (index + 1) * days - 1);
    return { start: addDays(start, index * days), end: last < end ? last : end };
  });
}

/** The totals by task under the given pay rules. */
export function* countTasks(workDays: readonly WorkDay[], rules: PayRules): Generator<void, TaskTotals> {
  const { taskTotals = {} } = yield* countByPerson({ ...rules, data: workDays }, (totals) => ({
    taskTotals: totals.taskTotals,
  }));
  return taskTotals;
}

/** The same for each date group, at the tasks' plain rates: without overtime, premiums or more for a worked holiday. */
export function* countDateGroups(
  workDays: readonly WorkDay[],
  range: DateRange,
  rules: PayRules,
): Generator<void, TaskTotals[]> {
  // Other company settings stay, paid breaks among them, so that the hours match those of the
  // totals.
  const company = { ...rules.company, overtimeSettings: undefined, shiftPremiums: undefined };
  const getHoliday = (day: string) => {
    const holiday = getValueFromCache(rules.holidayCache, day);
    // The holiday is kept and only its factor becomes 1, because it also decides whether breaks
    // are paid. Seven hours at a wage of 20 then cost 140.
    return holiday && { ...holiday, percentIncrease: 1 };
  };
  const groups: TaskTotals[] = [];
  for (const { start, end } of makeDateGroups(range)) {
    // The groups do not overlap, so a work day counts in one of them at most.
    const own = workDays.filter(({ queryDate }) => start <= queryDate && queryDate <= end);
    // A group without work still adds its record; skipping it would shift later values to earlier
    // dates.
    groups.push(yield* countTasks(own, { ...rules, company, holidayCache: { get: getHoliday } }));
  }
  return groups;
}

const measures: Record<DataFilter, (totals: TotalsData) => number | undefined> = {
  duration: ({ duration = 0 }) => duration / HOUR_MS,
  laborCost: ({ cost }) => cost,
  billableCost: ({ billableCost }) => billableCost,
};

/** By task id: one number for each date group. */
export function getChartValues(groups: readonly TaskTotals[], measure: DataFilter): [id: string, values: number[]][] {
  // A task found in a single group gets a line over all of them, with 0 for the others. Lines come
  // in the order in which their tasks are first met.
  const ids = new Set(groups.flatMap((totals) => Object.keys(totals)));
  return Array.from(ids, (id) => [id, groups.map((totals) => measures[measure](totals[id] ?? {}) ?? 0)]);
}

/**
 * Rounded up, or there would be too many points: 30 days give parts of 4, thus seven full ones and
 * a last of 2.
 */
const groupSize = ({ start, end }: DateRange): number => Math.ceil((daysBetween(start, end) + 1) / MAX_POINTS);
