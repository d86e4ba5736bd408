import type { DateRange } from '@/domain/records/dateRange';
import type { CustomExportSettings } from '@/domain/records/exportSettings';
import type { ServerFileResult } from '@/domain/records/file';
import type { PayMarks } from '@/domain/records/payMark';
import type { RecordedDate } from '@/domain/records/recordedDate';
import type { TotalsData } from '@/domain/records/totals';
import type { WorkDay } from '@/domain/records/workDay';
import type { Failure, NoFields } from './types';

/** Changes of this device that the server does not have yet. */
export interface UnsentWorkDays {
  /** The server's versions of what was changed or deleted. */
  replaced: WorkDay[];
  /** Without a connection also running clocks that the server has, but cannot tell of now. */
  waiting: WorkDay[];
}

/** Work days by day, as `formatWorkDays` files them. */
export type WorkDaysByDay = Iterable<[day: string, workDays: WorkDay[]]>;

/** A range as its key text, see `formatDateRange`. */
interface RangeKey {
  formattedDateRange: string;
}

interface Load {
  /** The load shows as loading. */
  refresh: boolean;
}

export interface WorkDayActions {
  // Loads
  WORK_DAYS_REQUEST: { date: string; isListener: boolean } & Load;
  WORK_DAYS_REQUEST_SUCCESS: { cache: WorkDaysByDay | null; date: string };
  WORK_DAYS_REQUEST_FAILURE: { date: string } & Failure;
  WORK_DAYS_EMPLOYEE_REQUEST: { userId: string } & RangeKey & Load;
  WORK_DAYS_EMPLOYEE_REQUEST_SUCCESS: {
    cache: WorkDaysByDay;
    userId: string;
    dateRange: DateRange;
    /** The range that was read: whole weeks. */
    extrapolatedDateRange: DateRange;
  } & RangeKey;
  WORK_DAYS_EMPLOYEE_REQUEST_FAILURE: { userId: string } & RangeKey & Failure;
  WORK_DAYS_JOB_REQUEST: { jobId: string; date: string; isListener: boolean } & Load;
  WORK_DAYS_JOB_REQUEST_SUCCESS: { cache: WorkDaysByDay | null; jobId: string; date: string };
  WORK_DAYS_JOB_REQUEST_FAILURE: { jobId: string; date: string } & Failure;
  WORK_DAYS_JOB_HISTORY_REQUEST: { jobId: string };
  WORK_DAYS_JOB_HISTORY_REQUEST_SUCCESS: { cache: WorkDaysByDay | null; jobId: string };
  WORK_DAYS_JOB_HISTORY_REQUEST_FAILURE: { jobId: string } & Failure;

  // Recorded dates
  RECORDED_DATES_REQUEST: {
    extrapolate: boolean;
    /** The days that are still needed. Without it nothing is forgotten. */
    kept?: DateRange[];
  } & RangeKey &
    Load;
  RECORDED_DATES_REQUEST_SUCCESS: {
    recordedDates: Iterable<[day: string, record: RecordedDate]>;
    dateRange: DateRange;
    /** The range that was read. */
    extrapolateDateRange: DateRange;
  } & RangeKey;
  RECORDED_DATES_REQUEST_FAILURE: RangeKey & Failure;
  RECORDED_DATE_SINGLE_REQUEST: { date: string } & RangeKey & Load;
  RECORDED_DATE_SINGLE_REQUEST_SUCCESS: { recordedDates: RecordedDate; date: string } & RangeKey;
  RECORDED_DATE_SINGLE_REQUEST_FAILURE: { date: string } & RangeKey & Failure;

  // Changes of work days
  ADD_WORK_DAY_REQUEST: { workDay: WorkDay };
  ADD_WORK_DAY_SUCCESS: { workDay: WorkDay };
  ADD_WORK_DAY_FAILURE: { workDay: WorkDay } & Failure;
  EDIT_WORK_DAY_REQUEST: { workDay: WorkDay; oldWorkDay?: WorkDay | null };
  /** One of the two is missing when the edit made or removed a work day. */
  EDIT_WORK_DAY_SUCCESS: { workDay?: WorkDay | null; oldWorkDay?: WorkDay | null };
  EDIT_WORK_DAY_FAILURE: { workDay: WorkDay } & Failure;
  UPDATE_WORKDAY: { workDay: WorkDay | null; oldWorkDay: WorkDay };
  WORK_DAYS_UNSENT: { unsent: UnsentWorkDays | null };
  WORK_DAYS_DELETE_REQUEST: { workDay: WorkDay };
  WORK_DAYS_DELETE_REQUEST_SUCCESS: { workDay: WorkDay };
  WORK_DAYS_DELETE_REQUEST_FAILURE: { workDay: WorkDay } & Failure;

  // The running timer: clock in, edit, break, clock out
  WORK_DAYS_ADD_TIMER: { workDay: WorkDay };
  WORK_DAYS_ADD_TIMER_SUCCESS: { workDayTimer: WorkDay };
  WORK_DAYS_ADD_TIMER_FAILURE: Failure;
  WORK_DAYS_EDIT_TIMER: { workDay: WorkDay; oldWorkDay: WorkDay };
  WORK_DAYS_EDIT_TIMER_SUCCESS: { workDayTimer: WorkDay; oldWorkDay: WorkDay };
  WORK_DAYS_EDIT_TIMER_FAILURE: Failure;
  WORK_DAYS_START_STOP_LUNCH: { workDay: WorkDay; oldWorkDay: WorkDay };
  WORK_DAYS_START_STOP_LUNCH_SUCCESS: { workDayTimer: WorkDay; oldWorkDay: WorkDay };
  WORK_DAYS_START_STOP_LUNCH_FAILURE: Failure;
  WORK_DAYS_END_TIMER: { workDay: WorkDay };
  WORK_DAYS_END_TIMER_SUCCESS: { workDay: WorkDay; oldWorkDay: WorkDay };
  WORK_DAYS_END_TIMER_FAILURE: Failure;

  // Pay day and reports
  PAY_WORK_DAYS_REQUEST: { workDays: Record<string, WorkDay>; userId: string };
  PAY_WORK_DAYS_REQUEST_SUCCESS: { cache: WorkDaysByDay; userId: string };
  PAY_WORK_DAYS_REQUEST_FAILURE: { userId: string } & Failure;
  /** Those whose marks are not in all records yet, by person. */
  PAYMENTS_ARRIVED: { payments: Record<string, PayMarks>; at: number };
  /** The records themselves have arrived of those that were stored by then. */
  PAYMENTS_FOLLOWED: { storedAt: number };
  EXPORT_PAY_PERIOD: ExportRequest;
  EXPORT_PAY_PERIOD_SUCCESS: ExportRequest & { file: ServerFileResult };
  EXPORT_PAY_PERIOD_FAILURE: Failure;
  /** Ready for another export. */
  EXPORT_AGAIN: NoFields;
  UPDATE_CUSTOM_EXPORT_SETTINGS: { customExportSettings: CustomExportSettings };

  // Totals computed by the server, see `buildWorkDayTotalsCacheHash`
  WORKDAY_TOTALS_LOADING: { hash: string };
  WORKDAY_TOTALS_SUCCESS: { hash: string; totals: TotalsData };
  WORKDAY_TOTALS_FAILURE: { hash: string } & Failure;
}

interface ExportRequest {
  email: string;
  /** The exported range, whatever its kind. */
  payPeriod: DateRange;
}
