import type { DateRange } from '@/domain/records/dateRange';

/** A range in the making. Its days are empty until the first press. */
export interface RangePick extends DateRange {
  /** The end that the next press sets. */
  active: keyof DateRange;
}

export const NO_PICK: RangePick = { start: '', end: '', active: 'start' };

/** Of days that are chosen already, either end is changed alone. A single one is chosen anew: its end would stay behind. */
export function changeRange(range: DateRange | undefined, side: keyof DateRange): RangePick {
  const isKept = range?.start && (side === 'end' || range.start !== range.end);
  return isKept ? { ...range, active: side } : NO_PICK;
}

/** Sets the active end and takes the other along where it would cross, so that one press already makes a range. */
export function pickDay({ start, end, active }: RangePick, day: string): RangePick {
  return active === 'start'
    ? { start: day, end: end >= day ? end : day, active: 'end' }
    : { start: start && start <= day ? start : day, end: day, active };
}
