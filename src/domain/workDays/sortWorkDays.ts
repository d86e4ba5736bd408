import { parseTime } from '../dates/dates';
import type { WorkDay } from '../records/workDay';
import { compareTexts } from '../utils/compareTexts';

/** The order in which totals count work days, whatever order they were read in. Untimed ones come last within a day. */
export function sortWorkDays(a: WorkDay, b: WorkDay): number {
  if (a.queryDate !== b.queryDate) return a.queryDate < b.queryDate ? -1 : 1;
  const earlier = a.startTime === b.startTime ? 0 : startOf(a) - startOf(b);
  return earlier || compareTexts(a.id, b.id);
}

const startOf = ({ startTime }: WorkDay) => parseTime(startTime)?.ms ?? Number.MAX_SAFE_INTEGER;
