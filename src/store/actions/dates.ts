import type { DateKeys, DateRangeModes } from '@/domain/constants';
import type { DateRange } from '@/domain/records/dateRange';

export interface DateActions {
  /** A missing field leaves the screen's day or range as it is. */
  CHANGE_DATE: { dateKey: DateKeys; currentDate?: string; currentDateRange?: DateRange };
  CHANGE_DATE_RANGE_MODE: { dateRangeMode: DateRangeModes };
}
