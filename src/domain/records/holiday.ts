import type { PayMark } from './payMark';

/** A statutory holiday of a company; at most one a day. */
export interface Holiday {
  /** "YYYY-MM-DD". */
  date: string;
  title: string;
  /** Multiplier for listed employees who work on the day, such as 1.5. */
  percentIncrease: number;
  /** Eligible employees. */
  statPay?: StatPayEntry[];
  /** By employee. */
  paid?: Record<string, PayMark>;
}

/** Pay for the day off: either hours at the regular wage or an amount, as decimal text. */
export interface StatPayEntry {
  employeeId: string;
  hours?: string;
  flatAmount?: string;
}
