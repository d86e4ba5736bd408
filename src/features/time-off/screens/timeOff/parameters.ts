import type { DateRange } from '@/domain/records/dateRange';
import { hasValidDays } from '@/domain/timeOff/claims';

export const FILTERS = [
  { name: 'timeline', title: 'common:timeline' },
  { name: 'requests', title: 'common:requests' },
  { name: 'balance', title: 'common:balances' },
  { name: 'policies', title: 'common:policies' },
] as const;

export type Filter = (typeof FILTERS)[number]['name'];

export const isValidScreenFilter = (filter: string | undefined, isAdmin: boolean): filter is Filter =>
  FILTERS.some(({ name }) => name === filter) && (isAdmin || filter !== 'policies');

/** An address can name any range, and each ten days of it cost a listener. */
export const readRange = (start?: string, end?: string): DateRange | undefined =>
  start && end && hasValidDays({ startDate: start, endDate: end }) ? { start, end } : undefined;
