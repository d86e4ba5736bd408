import { Map } from 'immutable';
import { DEFAULT_CUSTOM_EXPORT_SETTINGS } from '@/domain/exports/exportSettings';
import type { DateRange } from '@/domain/records/dateRange';
import type { CustomExportSettings } from '@/domain/records/exportSettings';
import type { ServerFileResult } from '@/domain/records/file';
import type { RecordedDate } from '@/domain/records/recordedDate';
import type { WorkDay } from '@/domain/records/workDay';
import type { UnsentWorkDays } from '../../actions/workDays';
import type { ListState } from '../../listStates';

/** By day. */
export type WorkDayLists = Map<string, WorkDay[]>;
export type RecordedDates = Map<string, RecordedDate>;

/**
 * The work days of the active company as far as they are loaded, and how their operations stand. Range keys are the texts
 * of `formatDateRange`, times milliseconds since the epoch.
 */
export interface WorkDaysState {
  /** Key of the range whose load shows as loading. */
  recordedDatesLoading: string | null;
  /** By range key, as are the times. */
  recordedDatesError: Map<string, string>;
  recordedDates: RecordedDates;
  recordedDatesLastLoaded: Map<string, number>;

  dailyListState: Map<string, ListState>;
  dailyCache: WorkDayLists;
  dailyLastLoaded: Map<string, number>;

  /** By employee, then range key. */
  employeeListState: Map<string, Map<string, ListState>>;
  employeeCache: Map<string, WorkDayLists>;
  userLastLoaded: Map<string, Map<string, number>>;

  /** By job, then day. */
  jobListState: Map<string, Map<string, ListState>>;
  jobCache: Map<string, WorkDayLists>;
  jobLastLoaded: Map<string, Map<string, number>>;
  jobHistoryLoading: boolean;
  jobHistoryError: string | null;

  /** Kept beside the caches, which every delivery replaces. */
  unsent: UnsentWorkDays | null;

  addWorkDayLoading: boolean;
  addWorkDayResult: WorkDay | null;
  addWorkDayError: string | null;

  editWorkDayLoading: boolean;
  /** The old version when the edit removed the work day. */
  editWorkDayResult: WorkDay | null;
  editWorkDayError: string | null;

  deleteLoading: boolean;
  deleteSuccess: WorkDay | null;
  deleteError: string | null;

  workDayStartTimerLoading: boolean;
  workDayStartTimerSuccess: WorkDay | null;
  workDayStartTimerError: string | null;

  timerEditLoading: boolean;
  timerEditSuccess: boolean;
  timerEditError: string | null;

  startStopLunchLoading: boolean;
  startStopLunchSuccess: boolean;
  startStopLunchError: string | null;

  workDayEndTimerLoading: boolean;
  workDayEndTimerSuccess: boolean;
  workDayEndTimerError: string | null;

  payLoading: boolean;
  paySuccess: boolean;
  payError: string | null;

  /** Where the last report went; offered again. */
  exportEmail: string | null;
  /** The days of the last report that was asked for. */
  exportPayPeriod: DateRange | null;
  exportLoading: boolean;
  exportSuccess: { email: string; payPeriod: DateRange; file: ServerFileResult } | null;
  exportError: string | null;
  customExportSettings: CustomExportSettings;
}

export const initialState: WorkDaysState = {
  recordedDatesLoading: null,
  recordedDatesError: Map(),
  recordedDates: Map(),
  recordedDatesLastLoaded: Map(),
  dailyListState: Map(),
  dailyCache: Map(),
  dailyLastLoaded: Map(),
  employeeListState: Map(),
  employeeCache: Map(),
  userLastLoaded: Map(),
  jobListState: Map(),
  jobCache: Map(),
  jobLastLoaded: Map(),
  jobHistoryLoading: false,
  jobHistoryError: null,
  unsent: null,
  addWorkDayLoading: false,
  addWorkDayResult: null,
  addWorkDayError: null,
  editWorkDayLoading: false,
  editWorkDayResult: null,
  editWorkDayError: null,
  deleteLoading: false,
  deleteSuccess: null,
  deleteError: null,
  workDayStartTimerLoading: false,
  workDayStartTimerSuccess: null,
  workDayStartTimerError: null,
  timerEditLoading: false,
  timerEditSuccess: false,
  timerEditError: null,
  startStopLunchLoading: false,
  startStopLunchSuccess: false,
  startStopLunchError: null,
  workDayEndTimerLoading: false,
  workDayEndTimerSuccess: false,
  workDayEndTimerError: null,
  payLoading: false,
  paySuccess: false,
  payError: null,
  exportEmail: null,
  exportPayPeriod: null,
  exportLoading: false,
  exportSuccess: null,
  exportError: null,
  customExportSettings: DEFAULT_CUSTOM_EXPORT_SETTINGS,
};
