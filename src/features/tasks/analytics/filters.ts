/*
 * Defines the measures and date ranges to choose from, with the days and the title of each. The
 * types are derived from the two lists, so a new entry must also get a title in `titles` to
 * compile. Ranges include both ends and count back from `today`, which can be passed in for a
 * fixed result.
 */
import { extrapolateDateRange } from '@/domain/dates/dateRanges';
import { addDays, addMonths, toDay } from '@/domain/dates/dates';
import { findMonthlyRange } from '@/domain/dates/payPeriods';
import type { DateRange } from '@/domain/records/dateRange';
import type { Lookup, TextKey } from '@/i18n';

export type DataFilter = (typeof DATA_FILTERS)[number];
export type DateFilter = (typeof DATE_FILTERS)[number];

/**
 * The toolbar lists its rows in the order of these arrays.
 */
export const DATA_FILTERS = ['duration', 'laborCost', 'billableCost'] as const;
export const DATE_FILTERS = ['today', 'last7', 'last30', 'last90', 'lastWeek', 'lastMonth', 'customRange'] as const;

/** The last days end with yesterday. */
export function getDateRangeByFilter(filter: DateFilter, today = toDay()): DateRange {
  const last = (days: number) => ({ start: addDays(today, -days), end: addDays(today, -1) });
  switch (filter) {
    case 'today':
      return { start: today, end: today };
    case 'last30':
      return last(30);
    case 'last90':
      return last(90);
    case 'lastWeek':
      // Starts from the single day a week ago, which is then widened to its whole week: 24 March
      // becomes 24 to 30 March.
      return extrapolateDateRange({ start: addDays(today, -7), end: addDays(today, -7) });
    case 'lastMonth':
      return findMonthlyRange(addMonths(today, -1));
    // Serves `last7`, but also any filter without a case of its own, such as `customRange`.
    default:
      return last(7);
  }
}

export const getDataFilterTitle = (filter: DataFilter, t: Lookup): string => t(titles[filter]);
export const getDateFilterTitle = (filter: DateFilter, t: Lookup): string => t(titles[filter]);

const titles: Record<DataFilter | DateFilter, TextKey> = {
  duration: 'common:duration',
  laborCost: 'common:labor_cost',
  billableCost: 'common:billable_cost',
  today: 'common:today',
  last7: 'common:last_7_days',
  last30: 'common:last_30_days',
  last90: 'common:last_90_days',
  lastWeek: 'common:last_week',
  lastMonth: 'common:last_month',
  customRange: 'common:custom_range',
};
