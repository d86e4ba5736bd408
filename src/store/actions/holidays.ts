import type { DateRange } from '@/domain/records/dateRange';
import type { Holiday } from '@/domain/records/holiday';
import type { Entries, Failure } from './types';

export interface HolidayActions {
  /** All holidays of the range, by day. */
  GET_HOLIDAYS_SUCCESS: { holidays: Entries<Holiday>; dateRange: DateRange };
  CREATE_HOLIDAY_LOADING: { holiday: Holiday };
  CREATE_HOLIDAY_SUCCESS: { holiday: Holiday };
  CREATE_HOLIDAY_FAILURE: Failure;
  DELETE_HOLIDAY_LOADING: { holiday: Holiday };
  DELETE_HOLIDAY_SUCCESS: { holiday: Holiday };
  DELETE_HOLIDAY_FAILURE: Failure;
}
