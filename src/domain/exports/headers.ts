/*
 * Decides which columns a report section shows, in what order and how wide. A builder lists its
 * columns in a table, with a condition where a column is optional, and `columns` turns the table
 * into headers and drops those whose condition is false. The conditions combine the user's layout
 * with the company's switches and, for the daily breakdown, the file format. Most row builders
 * then use the `value` of the remaining headers to pick cells, so rows and headings stay aligned.
 */
import { hasOvertime } from '../company/companySwitches';
import { WorkDayFormats, ExportFormats } from '../constants';
import type { Company } from '../records/company';
import type { CustomExportSettings } from '../records/exportSettings';
import type { ValueOf } from '../utils/types';

/** One column of a report's section. */
export interface ExportHeader<Key extends string = string> {
  title: string;
  /** Relative width. */
  flex: number;
  /**
   * The key under which `makeRow` looks up the cell; a column without a cell prints as a blank.
   */
  value: Key;
  /**
   * True in what `columns` returns, because the others are filtered out there.
   */
  include: boolean;
}

/**
 * The union type below bears the same name, and a key outside it in a column table fails to
 * compile.
 */
export const EmployeeTotalsValues = {
  NAME: 'name',
  WAGE: 'wage',
  REGULAR_HOURS: 'regularHours',
  OVERTIME_HOURS: 'overtimeHours',
  STAT_HOURS: 'statHours',
  TIME_OFF_HOURS: 'timeOffHours',
  TOTAL_HOURS: 'totalHours',
  STAT_PAY: 'statPay',
  TIME_OFF_PAY: 'timeOffPay',
  TOTAL_PAY: 'totalPay',
} as const;
export type EmployeeTotalsValues = ValueOf<typeof EmployeeTotalsValues>;

export const JobTotalsValues = {
  NAME: 'name',
  REGULAR_HOURS: 'regularHours',
  OVERTIME_HOURS: 'overtimeHours',
  STAT_HOURS: 'statHours',
  TOTAL_HOURS: 'totalHours',
  STAT_PAY: 'statPay',
  TOTAL_COST: 'totalCost',
} as const;
export type JobTotalsValues = ValueOf<typeof JobTotalsValues>;

/**
 * The order here has no effect on the report; the table in `buildWorkDayTotalsHeaders` sets it.
 */
export const DateTotalsValues = {
  DATE: 'date',
  NAME: 'name',
  WAGE: 'wage',
  BILLABLE_RATE: 'billableRate',
  JOB: 'job',
  TASK: 'task',
  REGULAR_HOURS: 'regularHours',
  OVERTIME_HOURS: 'overtimeHours',
  STAT_HOURS: 'statHours',
  TOTAL_HOURS: 'totalHours',
  STAT_PAY: 'statPay',
  TOTAL_PAY: 'totalPay',
  BILLABLE_COST: 'billableCost',
  NOTES: 'notes',
  START_LOCATION: 'startLocation',
  END_LOCATION: 'endLocation',
  START_TIME: 'startTime',
  LUNCH_TIME: 'lunchTime',
  END_TIME: 'endTime',
  ID: 'id',
} as const;
export type DateTotalsValues = ValueOf<typeof DateTotalsValues>;

export const TaskEntryValues = {
  TASK: 'task',
  EMPLOYEE: 'employee',
  HOURS: 'hours',
  LABOR_COST: 'laborCost',
  BILLABLE_COST: 'billableCost',
} as const;
export type TaskEntryValues = ValueOf<typeof TaskEntryValues>;

export const TimeOffTotalsValues = {
  POLICY: 'policy',
  EMPLOYEE: 'employee',
  TIME_OFF_PAID_DURATION: 'timeOffPaidDuration',
  TIME_OFF_UNPAID_DURATION: 'timeOffUnpaidDuration',
  TIME_OFF_PAY: 'timeOffPay',
} as const;
export type TimeOffTotalsValues = ValueOf<typeof TimeOffTotalsValues>;

export const HolidayTotalsValues = { DATE: 'date', HOLIDAY: 'holiday', EMPLOYEE: 'employee', PAY: 'pay' } as const;
export type HolidayTotalsValues = ValueOf<typeof HolidayTotalsValues>;

export function buildEmployeeSummaryHeaders(
  settings: CustomExportSettings,
  company: Company,
): ExportHeader<EmployeeTotalsValues>[] {
  const { include } = settings.employeeSummary;
  // A company without overtime loses both Reg Hrs and OT Hrs even if the layout includes them;
  // Total Hrs does not depend on it.
  const overtime = hasOvertime(company);
  // Name must stay first and unconditional: the employee summary cuts off the first header for its
  // footer and puts the word Total there.
  return columns([
    ['Name', 1, 'name'],
    ['Wage', 1, 'wage', include.wage],
    ['Reg Hrs', 1, 'regularHours', include.regularHours && overtime],
    ['OT Hrs', 1, 'overtimeHours', include.overtimeHours && overtime],
    ['Stat Hrs', 1, 'statHours', include.statHours],
    ['PTO Hrs', 1, 'timeOffHours', include.timeOffHours],
    ['Total Hrs', 1, 'totalHours', include.totalHours],
    ['Stat Pay', 1.25, 'statPay', include.statPay],
    ['PTO Pay', 1.25, 'timeOffPay', include.timeOffPay],
    ['Total Pay', 1.25, 'totalPay', include.totalPay],
  ]);
}

export function buildJobTotalsHeaders(
  settings: CustomExportSettings,
  company: Company,
): ExportHeader<JobTotalsValues>[] {
  const { include } = settings.jobSummary;
  const overtime = hasOvertime(company);
  return columns([
    ['Job', 2, 'name'],
    ['Reg Hrs', 1, 'regularHours', include.regularHours && overtime],
    ['OT Hrs', 1, 'overtimeHours', include.overtimeHours && overtime],
    ['Stat Hrs', 1, 'statHours', include.statHours],
    ['Total Hrs', 1, 'totalHours', include.totalHours],
    ['Stat Pay', 1.25, 'statPay', include.statPay],
    ['Total Cost', 1.25, 'totalCost', include.totalCost],
  ]);
}

/** Times, places and notes are too wide for a printed page and only stand in CSV reports. */
export function buildWorkDayTotalsHeaders(
  settings: CustomExportSettings,
  company: Company,
  format: ExportFormats,
): ExportHeader<DateTotalsValues>[] {
  const { include } = settings.detailedBreakdown;
  const overtime = hasOvertime(company);
  const isCsv = format === ExportFormats.CSV;
  // Clock times need three things at once: a CSV file, the layout's `detailedTimes` and a company
  // whose `timeFormatOption` is the detail one.
  const times = isCsv && include.detailedTimes && company.timeFormatOption === WorkDayFormats.detail;
  // The conversion matters: an undefined switch would reach `columns` as a missing condition, and
  // its default of true would show the column.
  const places = isCsv && Boolean(company.locationEnabled);
  return columns([
    ['Date', 1.25, 'date'],
    ['Name', 1.25, 'name'],
    ['ID', 1, 'id', include.id],
    ['Rate', 1, 'wage', include.wage],
    ['Billable Rate', 1, 'billableRate', include.billableRate],
    ['Job', 1.25, 'job', include.job],
    ['Task', 1.25, 'task', include.task],
    ['Reg Hrs', 1, 'regularHours', include.regularHours && overtime],
    ['OT Hrs', 1, 'overtimeHours', include.overtimeHours && overtime],
    ['Stat Hrs', 1, 'statHours', include.statHours],
    ['Total Hrs', 1, 'totalHours', include.totalHours],
    ['Stat Pay', 1.25, 'statPay', include.statPay],
    ['Total Pay', 1.25, 'totalPay', include.totalPay],
    ['Billable Cost', 1.25, 'billableCost', include.billableCost],
    ['Start Time', 1, 'startTime', times],
    ['Break', 1, 'lunchTime', times],
    ['End Time', 1, 'endTime', times],
    ['Start Location', 1, 'startLocation', places && include.startLocation],
    ['End Location', 1, 'endLocation', places && include.endLocation],
    ['Notes', 1, 'notes', isCsv && include.notes],
  ]);
}

/**
 * Takes no settings, so these columns appear whenever the section does.
 */
export function buildTaskTotalsHeaders(): ExportHeader<TaskEntryValues>[] {
  return columns([
    ['Task', 1.5, 'task'],
    ['Employee', 1, 'employee'],
    ['Hours Worked', 1, 'hours'],
    ['Labor Cost', 1, 'laborCost'],
    ['Billable Cost', 1, 'billableCost'],
  ]);
}

export function buildTimeOffTotalsHeaders(): ExportHeader<TimeOffTotalsValues>[] {
  // Unpaid comes before paid here, the reverse of the key list above; cells are found by key, so
  // the two orders need not agree.
  return columns([
    ['Policy', 1.5, 'policy'],
    ['Employee', 1, 'employee'],
    ['Unpaid Time Off', 1, 'timeOffUnpaidDuration'],
    ['Paid Time Off', 1, 'timeOffPaidDuration'],
    ['Time Off Pay', 1, 'timeOffPay'],
  ]);
}

export function buildHolidayTotalsHeaders(): ExportHeader<HolidayTotalsValues>[] {
  return columns([
    ['Date', 1.5, 'date'],
    ['Holiday', 1.5, 'holiday'],
    ['Employee', 1, 'employee'],
    ['Stat Pay', 1, 'pay'],
  ]);
}

/**
 * `getRatesBreakdownValues` fills these columns by position, not by key, so a change of order or
 * number must be made in both places.
 */
export function buildRateBreakdownHeaders(): ExportHeader[] {
  return columns([
    ['Employee', 1, 'name'],
    ['Type', 1, 'type'],
    ['Task', 1, 'task'],
    ['Rate', 1, 'rate'],
    ['Hrs', 1, 'hours'],
    ['Pay', 1, 'pay'],
  ]);
}

/**
 * Also filled by position, by `getWorkDistributionValues`; keep both in step.
 */
export function buildWorkDistributionHeaders(): ExportHeader[] {
  return columns([
    ['Employee', 1, 'employee'],
    ['Job', 1, 'job'],
    ['Task', 1, 'task'],
    ['Hrs', 0.25, 'hours'],
    ['Share', 0.5, 'share'],
  ]);
}

/**
 * Turns a table into headers. A row of three, such as `['Name', 1, 'name']`, gets `include` true
 * by default; one whose fourth item is false is left out, and the rest keep their order.
 */
function columns<Key extends string>(
  table: [title: string, flex: number, value: Key, include?: boolean][],
): ExportHeader<Key>[] {
  return table
    .map(([title, flex, value, include = true]) => ({ title, flex, value, include }))
    .filter(({ include }) => include);
}
