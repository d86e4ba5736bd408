import type { WorkDay } from '../records/workDay';
import { compareTexts } from '../utils/compareTexts';
import { began } from './shiftSpan';

/** The order in which totals count work days, whatever order they were read in. Untimed ones come last within a day. */
export function sortWorkDays(a: WorkDay, b: WorkDay): number {
  if (a.queryDate !== b.queryDate) return a.queryDate < b.queryDate ? -1 : 1;
  const [one, other] = [began(a), began(b)];
  return one === other ? compareTexts(a.id, b.id) : one - other;
}
