import type { LaborRate } from './laborRate';
import type { WorkDayBreak } from './workDay';

/**
 * The totals of a set of work days, holidays and leave. Durations are milliseconds, costs unrounded amounts.
 * A missing sum counts as 0 and a missing map as empty: what a nested record does not need, it does not hold.
 */
export interface TotalsData extends TotalsSums {
  breakdowns?: TotalsBreakdown;
  /** The same, of what is marked paid and what is not. */
  paidBreakdowns?: TotalsBreakdown;
  unpaidBreakdowns?: TotalsBreakdown;
  /** Something counted belongs to a person without a wage; null when nothing was counted. */
  wageNotSet?: boolean | null;
  /** Everything counted is marked paid; null when nothing was counted. */
  isPaid?: boolean | null;
  /** Work days and leave, by id, and holidays, by day, that the server could not read and has left out. */
  unreadable?: string[];
  /** Ids of the work days counted, in counting order. */
  workDays?: string[];
  employeeTotals?: Record<string, TotalsData>;
  taskTotals?: Record<string, TotalsData>;
  jobTotals?: Record<string, TotalsData>;
  /** By day. */
  holidayTotals?: Record<string, TotalsData>;
  /** By policy. */
  timeOffTotals?: Record<string, TotalsData>;
  /** By day and work day, one entry per counted piece. */
  workDayTotals?: Record<string, Record<string, WorkDayPieceTotals[]>>;
  /** By employee, job (or "none") and task (or "none"). */
  workAllocation?: Record<string, Record<string, Record<string, TotalsData>>>;
}

export interface TotalsSums {
  /** Time paid by the hour: worked time with its paid breaks, and paid leave. */
  duration?: number;
  /** Everything owed: that time and the pay for holidays off. */
  cost?: number;
  paidBreakDuration?: number;
  regularDuration?: number;
  regularCost?: number;
  overtimeDuration?: number;
  overtimeCost?: number;
  /** Time worked on a holiday by an employee whom it lists. */
  statWorkedDuration?: number;
  statWorkedCost?: number;
  /** Always equal to `statWorkedDuration`. */
  statDuration?: number;
  /** Pay for holidays off. */
  statOffCost?: number;
  /** `statWorkedCost` and `statOffCost` together. */
  statCost?: number;
  /** Leave with and without pay. */
  timeOffPaidDuration?: number;
  timeOffUnpaidDuration?: number;
  timeOffCost?: number;
  billableDuration?: number;
  billableCost?: number;
  /** The part marked paid on pay day, and the rest. */
  paidDuration?: number;
  paidCost?: number;
  unpaidDuration?: number;
  unpaidCost?: number;
}

/** By category, then by rate text. */
export type TotalsBreakdown = { [category in BreakdownCategory]?: Record<string, BreakdownEntry> };

export type BreakdownCategory = 'regular' | 'overtime' | 'statWorked' | 'statOff' | 'timeOffPaid' | 'timeOffUnpaid';

/** The time and cost at one rate. */
export interface BreakdownEntry {
  duration: number;
  cost: number;
  /** Null unless all of the time was spent on one task. */
  taskId: string | null;
  laborRate: LaborRate;
  /** The people whose time it holds. */
  employees: string[];
}

export interface WorkDayPieceTotals extends TotalsData {
  workDayData: WorkDayPiece;
}

/** What is known of one counted piece of a work day. */
export interface WorkDayPiece {
  taskId: string | null;
  /** "" for a task that is not billable. */
  billableRate: string | null;
  /** The rate before overtime. */
  laborRate: string;
  startTime: string | null;
  endTime: string | null;
  lunchTime: string | null;
  breaks: WorkDayBreak[] | null;
}
