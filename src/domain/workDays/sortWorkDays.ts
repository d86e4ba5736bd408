import { parseTime } from '../dates/dates';
import type { WorkDay } from '../records/workDay';

/** The order in which totals count work days; an untimed one keeps its place within the day. */
export function sortWorkDays(a: WorkDay, b: WorkDay): number {
  if (a.queryDate !== b.queryDate) return a.queryDate < b.queryDate ? -1 : 1;
  const startA = parseTime(a.startTime);
  const startB = parseTime(b.startTime);
  return startA && startB ? startA.ms - startB.ms : 0;
}
