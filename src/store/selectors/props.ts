import type { DateKeys } from '@/domain/constants';
import type { DateRange } from '@/domain/records/dateRange';
import type { WorkDay } from '@/domain/records/workDay';
import type { RootState } from '../rootReducer';
import { getWorkDaysCaches } from './workDayCaches';

/** What screens pass to selectors. */
export interface SelectorProps {
  /** The day that a list shows. */
  currentDate?: string;
  /** The day of a calendar cell; wins over `currentDate`. */
  formattedDate?: string;
  dateRange?: DateRange | null;
  /** Without a `dateRange` the range is the current one of this kind of screen. */
  dateKey?: DateKeys;
  userId?: string | null;
  jobId?: string | null;
  /** A given list to refresh. */
  workDays?: WorkDay[];
}

export const getDate = (_: RootState, { currentDate }: SelectorProps) => currentDate;
export const getUserId = (_: RootState, { userId }: SelectorProps) => userId;
export const getJobId = (_: RootState, { jobId }: SelectorProps) => jobId;

export const getFormattedDate = (_: RootState, props: SelectorProps) =>
  'formattedDate' in props ? props.formattedDate : props.currentDate;

export const getDateRange = (state: RootState, props: SelectorProps) =>
  'dateRange' in props ? props.dateRange : props.dateKey && state.dates.currentDateRange.get(props.dateKey);
export const getDateRangeStart = (state: RootState, props: SelectorProps) => getDateRange(state, props)?.start;
export const getDateRangeEnd = (state: RootState, props: SelectorProps) => getDateRange(state, props)?.end;
export const getCurrentDate = (state: RootState, { dateKey }: SelectorProps) =>
  dateKey && state.dates.currentDate.get(dateKey);

export const getWorkDaysEmployeeCache = (state: RootState, { userId }: SelectorProps) =>
  userId ? getWorkDaysCaches(state).employeeCache.get(userId) : undefined;
export const getWorkDaysJobCache = (state: RootState, { jobId }: SelectorProps) =>
  jobId ? getWorkDaysCaches(state).jobCache.get(jobId) : undefined;
