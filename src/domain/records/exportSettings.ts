/** A user's layout of the timesheet report. */
export interface CustomExportSettings {
  /** Durations as H:MM or as decimal hours. */
  formatting: { timeFormat: 'hoursMinutes' | 'hours' };
  employeeSummary: ExportSection<EmployeeSummaryColumn>;
  jobSummary: ExportSection<JobSummaryColumn>;
  detailedBreakdown: ExportSection<DetailedBreakdownColumn>;
  tasksSummary: { enabled: boolean };
  ratesSummary: { enabled: boolean };
  timeOffSummary: { enabled: boolean };
  statPaySummary: { enabled: boolean };
  /** How each employee's time is spread over jobs and tasks. */
  workDistribution: { enabled: boolean };
}

export interface ExportSection<Column extends string> {
  enabled: boolean;
  /** Column switches. */
  include: Record<Column, boolean>;
}

export type ExportColumn = EmployeeSummaryColumn | JobSummaryColumn | DetailedBreakdownColumn;

export type EmployeeSummaryColumn =
  | 'wage'
  | 'regularHours'
  | 'overtimeHours'
  | 'statHours'
  | 'timeOffHours'
  | 'totalHours'
  | 'statPay'
  | 'timeOffPay'
  | 'totalPay';

export type JobSummaryColumn = 'regularHours' | 'overtimeHours' | 'statHours' | 'totalHours' | 'statPay' | 'totalCost';

export type DetailedBreakdownColumn =
  | 'wage'
  | 'billableRate'
  | 'job'
  | 'task'
  | 'regularHours'
  | 'overtimeHours'
  | 'statHours'
  | 'totalHours'
  | 'statPay'
  | 'totalPay'
  | 'billableCost'
  | 'startLocation'
  | 'endLocation'
  | 'notes'
  | 'detailedTimes'
  | 'id';
