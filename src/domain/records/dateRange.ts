import type { PayPeriods } from '../constants';

/** A span of whole days, "YYYY-MM-DD", both included. Both texts are empty when a company has no pay period. */
export interface DateRange {
  start: string;
  end: string;
}

/** A company's choice of pay period. */
export interface PayPeriodSettings {
  payPeriod: PayPeriods;
  cutOffs: CutOffs;
  /** The choice in English words. */
  payPeriodDescription: string;
}

/**
 * Where pay periods end, read by kind. "weekly": the weekday as text. "biWeekly": the last day of one period.
 * "twiceMonthly": two days of the month. "monthly": a day of the month, counted from 0. "beforeEndOfMonth": how many days
 * before the month's last. "LAST_DAY" stands for the last day of a month.
 */
export type CutOffs = (string | number)[];
