import { getPaidBreakDuration } from '../pay/breakShares';
import { dateRangeIteration, groupBy } from '../utils/collections';
import { countsDaysBeforeRange } from '../company/companySwitches';
import { findOvertimeDuration, type OvertimePeriods } from '../pay/overtime';
import type { EmployeesById } from '../company/people';
import { type Company, NO_COMPANY } from '../records/company';
import type { DateRange } from '../records/dateRange';
import type { Holiday } from '../records/holiday';
import type { WorkDayTask } from '../records/task';
import type { TimeOffRequest } from '../records/timeOff';
import type { TotalsData } from '../records/totals';
import type { WorkDay } from '../records/workDay';
import { sortWorkDays } from '../workDays/sortWorkDays';
import { findBreakBeforeMidnight } from '../workDays/splitOvernightShift';
import { type Cache, getValueFromCache } from './caches';
import { getTotalsFromHoliday } from './holidayTotals';
import { makeDefaultTotalsData, mergePartialTotals } from './merge';
import { countsAsTimeOff, getTotalsFromTimeOff } from './timeOffTotals';
import { addWorkDays } from './workDayTotals';

export interface WorkDayTotalsInput {
  data: readonly WorkDay[];
  /** The work days before the range that belong to its first work week; they only count toward weekly overtime. */
  startOfWeekData?: readonly WorkDay[] | null;
  company: Company | null | undefined;
  employees: EmployeesById;
  holidayCache?: Cache<Holiday> | null;
  /** By day. */
  timeOffCache?: Cache<readonly TimeOffRequest[]> | null;
  workDayTasksCache?: Cache<WorkDayTask> | null;
  /** The days on which holidays and time off count. */
  dateRange?: DateRange | null;
  /** Counts only people of this role. */
  roleId?: string | null;
  /** Counts only these people; an empty list admits nobody. */
  employeeIds?: readonly string[] | null;
  /** Leaves out the pay for holidays and time off. */
  excludeStatPay?: boolean;
  showJobTotals?: boolean;
  showTimeOffTotals?: boolean;
  showHolidayTotals?: boolean;
  showWorkDayTotals?: boolean;
  showWorkAllocation?: boolean;
}

/** The totals of work days and, over a range, of holidays and leave. */
export function calculateWorkDayTotals(input: WorkDayTotalsInput): TotalsData {
  const steps = countWorkDayTotals(input);
  for (;;) {
    const { done, value } = steps.next();
    if (done) return value;
  }
}

/** The same in steps, between which a server can answer others. */
export function* countWorkDayTotals({
  data,
  startOfWeekData,
  ...input
}: WorkDayTotalsInput): Generator<void, TotalsData> {
  const totals = makeDefaultTotalsData();
  const company = input.company ?? NO_COMPANY;
  const overtimePeriods = countStartOfWeek(company, startOfWeekData ?? []);
  const isCounted = (employeeId: string) => !input.employeeIds || input.employeeIds.includes(employeeId);
  const options = { ...input, company, overtimePeriods };

  const workDays = data.filter((workDay) => isCounted(workDay.employeeID)).sort(sortWorkDays);
  yield* addWorkDays(workDays, options, totals);
  if (!input.dateRange || input.excludeStatPay) return totals;

  dateRangeIteration(input.dateRange, (date) => {
    const holiday = getValueFromCache(input.holidayCache, date);
    for (const [employeeId, statPay] of groupBy(holiday?.statPay ?? [], (entry) => entry.employeeId)) {
      if (!holiday || !isCounted(employeeId)) continue;
      const pay = getTotalsFromHoliday(holiday, employeeId, statPay, options);
      if (pay) mergePartialTotals(totals, pay);
    }
    for (const timeOffRequest of getValueFromCache(input.timeOffCache, date) ?? []) {
      if (!countsAsTimeOff(timeOffRequest) || !isCounted(timeOffRequest.submittedBy)) continue;
      mergePartialTotals(totals, getTotalsFromTimeOff({ ...options, timeOffRequest, date }));
    }
  });
  return totals;
}

function countStartOfWeek(company: Company, workDays: readonly WorkDay[]): OvertimePeriods {
  const overtimePeriods: OvertimePeriods = new Map();
  if (!countsDaysBeforeRange(company)) return overtimePeriods;
  for (const workDay of [...workDays].sort(sortWorkDays)) {
    const paidBreak = getPaidBreakDuration(workDay, company.paidBreaks, findBreakBeforeMidnight(workDay));
    findOvertimeDuration(workDay, company, paidBreak, overtimePeriods);
  }
  return overtimePeriods;
}
