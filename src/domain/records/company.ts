import type { Features, OvertimeTypes, WorkDayFormats } from '../constants';
import type { PayPeriodSettings } from './dateRange';

/** One company; `pin` is its key and the owner's user id at creation. */
export interface Company extends Partial<PayPeriodSettings>, OwnerProfile {
  pin: string;
  /** User id of the owner, who is always an admin and never leaves. */
  owner: string;
  name: string;
  /** Members other than the owner who are admins. */
  adminIds?: string[];
  /** Download address of the logo. */
  logo?: string | null;
  /** Two-letter country code; compare without regard to case. */
  locale?: string;
  /** The device's region at creation; never kept up to date, so read `locale`. */
  region?: string;
  /** Three-letter currency code. */
  currencyCode?: string;
  /** Where the company was created. */
  platform?: 'ios' | 'android' | 'web';
  /** Generation of the record. */
  version?: string;
  /** Creation time. */
  initDate?: string;
  appsFlyerId?: string;

  /** "DETAIL" records start, end and breaks; "SIMPLE" only a duration. */
  timeFormatOption?: WorkDayFormats;
  locationEnabled?: boolean;
  photoClockIn?: boolean;
  photoClockOut?: boolean;
  /** Breaks are entered one by one with their times, not as one length in minutes. */
  showBreakTimes?: boolean;
  breakRequired?: boolean;
  jobRequired?: boolean;
  quarterHourRounding?: boolean;
  /** Earliest time a clock-in counts from. */
  minimumStartTime?: HourMinute | null;
  /** When somebody has changed it last. */
  minimumStartTimeSince?: number;
  restrictTimesheetEditing?: boolean;
  clockOutReminder?: boolean;
  splitOvernightShifts?: boolean;

  overtimeSettings?: OvertimeSettings;
  paidBreaks?: PaidBreakSettings;
  shiftPremiums?: ShiftPremium[];
  /** Shift premiums stay in the rate of overtime time. */
  premiumsWithOvertime?: boolean;
  /** Shift premiums stay in the rate of time worked on a holiday. */
  premiumsWithStat?: boolean;
  /** The overtime multiplier applies to the rate with premiums instead of the base rate. */
  premiumBaseRateOvertime?: boolean;
  /** The holiday multiplier applies to the rate with premiums instead of the base rate. */
  premiumBaseRateStat?: boolean;

  /** Employees may add jobs and see every job. */
  openJobAccess?: boolean;
  /** Defaults for members without an own `access` entry. */
  employeeAccess?: AccessSettings;
  /** Feature switches; a missing one is on. */
  features?: CompanyFeatures;
}

export type CompanyFeatures = { [feature in Features]?: boolean | null };

/** The state before a company is active: a record without `pin` counts as no company. */
export const NO_COMPANY: Company = { pin: '', owner: '', name: '' };

/** What a company holds about its owner, who has no `Employee` record. */
export interface OwnerProfile {
  email?: string;
  displayName?: string;
  /** Decimal text; stored apart and laid over the record in memory, absent without the right to see it. */
  ownerWage?: string;
  color?: string | null;
  roleId?: string | null;
  /** Hours of a regular work day. */
  regularWorkDay?: number | null;
}

export interface HourMinute {
  hours: number;
  minutes: number;
}

export interface OvertimeSettings {
  enabled: boolean;
  /** Hours over the cut-off count within a work week or within one day. */
  type: OvertimeTypes;
  cutOffHours: number;
  /** Multiplier of overtime time, such as 1.5. */
  percentIncrease: number;
  /** Weekdays (0 Sunday) on which every hour is overtime. */
  days?: number[] | null;
  /** An overnight shift belongs to the weekday of its date alone. */
  applyShiftStartDay?: boolean;
}

export interface PaidBreakSettings {
  enabled: boolean;
  allPaid: boolean;
  /** Minutes of break paid per work day as decimal text; "" when all are paid. */
  durationMins: string;
}

/** A raise of the rate within a daily time window, on certain weekdays, or both. */
export interface ShiftPremium {
  id?: string;
  /** "HH:mm:ss"; an end at or before the start runs into the next day. */
  startTime?: string | null;
  endTime?: string | null;
  /** Weekdays, 0 Sunday. */
  days?: number[] | null;
  /** 10 raises the rate by 10 %. */
  percentIncrease?: number | string | null;
  /** Amount added per hour; wins over `percentIncrease`. */
  wageIncrease?: string | null;
}

export interface AccessSettings {
  clients?: AccessLevel | null;
  invoices?: AccessLevel | null;
  /** False hides wages from admins. */
  wages?: boolean | null;
}

export type AccessLevel = 'edit' | 'none';

/** The companies of one user. */
export interface UsersCompaniesEntry {
  pins?: Record<string, true>;
  /** Older form: a single company. */
  pin?: string;
}

/** What stays of a membership, also when the company deletes the record. */
export interface FormerMember {
  since: number;
  /** By themself: nobody has sent them away. */
  hasLeft: boolean;
}

/** How somebody came to belong to no company any more. */
export interface Parting {
  reason: 'laid_off' | 'company_deleted';
  at: number;
}
