export type TimeOffUnit = 'days' | 'hours';

/** A kind of leave. */
export interface TimeOffPolicy {
  id: string;
  name: string;
  /** Null: every member may use it. */
  assignedEmployees: string[] | null;
  timeUnit: TimeOffUnit;
  requiresApproval: boolean;
  allowNegativeBalance: boolean;
  allowPartialDay: boolean;
  /** Yearly balance in `timeUnit`. */
  balance: number;
  balanceRollsOver: boolean;
  /** Null: the whole balance from the start of the policy year. */
  accrues: 'monthly' | null;
  note: string;
  /** The policy year ends on `yearEnd` instead of 31 December. */
  modifiedYearEnd: boolean;
  yearEnd: MonthDay | null;
  color: string;
  /** "YYYY-MM-DD"; accrual begins with its month. */
  dateCreated: string;
  deleted?: boolean;
}

/** Both counted from 1. */
export interface MonthDay {
  month: number;
  day: number;
}

export type SpanOfDay = 'full' | '3/4' | '1/2' | '1/4';

export type ApprovalStatus = 'pending' | 'approved' | 'denied';

/** One request for leave. Days are "YYYY-MM-DD". */
export interface TimeOffRequest {
  id: string;
  /** Id of the `TimeOffPolicy`. */
  policy: string;
  note: string;
  /** Every day from `startDate` to `endDate`. */
  days: string[];
  /** Share of each day, for policies counted in days. */
  spanOfDay: SpanOfDay | null;
  startDate: string;
  endDate: string;
  /** Times taken on each day, for policies counted in hours. */
  startTime: string | null;
  endTime: string | null;
  requiresApproval: boolean;
  /** Null before the first save. */
  approvalStatus: ApprovalStatus | null;
  approvalNote: string;
  /** Whose time off it is. */
  submittedBy: string;
  /** Who approved or denied it. */
  approvedBy: string;
  /** 0 before the first save. */
  createdAt: number;
  updatedAt: number;
  /** In `timeUnit`. */
  balanceUsed: number;
  /** By day. */
  dailyBalance: Record<string, DailyBalance>;
  timeUnit: TimeOffUnit;
  /** First and last day as database timestamps. */
  dateRange?: DatabaseTimestamp[];
  /** All of it has been paid. */
  paid?: 'paid' | null;
  /** The paid days of a request that is paid in part. */
  paidDays?: string[];
}

/** The part of a day that the balance covers, and the part beyond it. */
export interface DailyBalance {
  paid?: number;
  unpaid?: number;
}

export interface DatabaseTimestamp {
  seconds: number;
  nanoseconds: number;
}

/** An employee's balances by policy. */
export type TimeOffBalance = Record<string, TimeOffPolicyBalance>;

/** Sums by day, "YYYY-MM-DD"; older keys are years, "YYYY". */
export interface TimeOffPolicyBalance {
  /** Bookings of requests, zero or negative. */
  used?: Record<string, number>;
  /** Adjustments made by admins. */
  granted?: Record<string, number>;
}

/** One change of a balance. */
export interface TimeOffBalanceHistoryEntry {
  id: string;
  type: 'grant' | 'request' | 'request-denied' | 'request-deleted';
  /** The signed amount added. */
  balance: number;
  /** The request's first and last day, null for grants. */
  startDate: string | null;
  endDate: string | null;
  policy: string;
  timestamp: number;
  /** The key whose sum the amount went to. */
  datePeriod: string;
}
