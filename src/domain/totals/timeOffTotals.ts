/*
 * Turns one day of a leave request into a totals object. The day's balance is converted to
 * milliseconds, the part with pay is priced at the person's wage, and the result is filed under
 * the employee and, on request, under the policy. Requests that do not stand, and people who are
 * unknown or of another role, give an empty object, which adds nothing when merged.
 */
import { HOUR_MS } from '../dates/dates';
import { plainLaborRate } from '../pay/laborRates';
import { type EmployeesById, getCost, getEmployeeOrOwnerProfile } from '../company/people';
import type { Company } from '../records/company';
import type { TimeOffRequest } from '../records/timeOff';
import type { TotalsData } from '../records/totals';
import { isLeavePaid } from '../timeOff/payMarks';
import { mergePartialNestedTotals } from './merge';

const DEFAULT_WORK_DAY_HOURS = 8;
const MOST_WORK_DAY_HOURS = 24;

/** The leave of one request on one day. */
export function getTotalsFromTimeOff(options: {
  company: Company;
  employees: EmployeesById;
  timeOffRequest: TimeOffRequest;
  date: string;
  roleId?: string | null;
  showTimeOffTotals?: boolean;
}): TotalsData {
  const { company, employees, timeOffRequest, date, roleId, showTimeOffTotals } = options;
  const employee = getEmployeeOrOwnerProfile(timeOffRequest.submittedBy, employees, company);
  if (!employee || (roleId && employee.roleId !== roleId) || !countsAsTimeOff(timeOffRequest)) return {};

  // The part without pay stays out of duration and cost; it shows up in timeOffUnpaidDuration and
  // in a breakdown at rate 0.
  const { paidDuration, unpaidDuration } = getTimeOffRequestDuration(date, timeOffRequest, company, employees);
  const wage = employee.wage || '0';
  const cost = getCost(paidDuration, wage);
  const entry = { taskId: null, laborRate: plainLaborRate(wage), employees: [timeOffRequest.submittedBy] };
  const breakdowns = {
    timeOffPaid: { [wage]: { ...entry, duration: paidDuration, cost } },
    timeOffUnpaid: { '0': { ...entry, duration: unpaidDuration, cost: 0 } },
  };
  // Two meanings of paid meet here: paidDuration is leave that carries pay, isPaid tells whether
  // that pay counts as settled. Leave with pay that is not settled therefore goes into the
  // unpaidDuration of the totals.
  const isPaid = isLeavePaid(timeOffRequest, date);
  const totals: TotalsData = {
    cost,
    timeOffCost: cost,
    duration: paidDuration,
    timeOffPaidDuration: paidDuration,
    timeOffUnpaidDuration: unpaidDuration,
    breakdowns,
    wageNotSet: Number(wage) === 0,
    isPaid,
    ...(isPaid
      ? { paidDuration, paidCost: cost, paidBreakdowns: breakdowns }
      : { unpaidDuration: paidDuration, unpaidCost: cost, unpaidBreakdowns: breakdowns }),
  };
  // This must precede the policy's entry, which then holds employeeTotals as well.
  mergePartialNestedTotals('employeeTotals', timeOffRequest.submittedBy, totals);
  if (showTimeOffTotals) mergePartialNestedTotals('timeOffTotals', timeOffRequest.policy, totals);
  return totals;
}

/** The leave with and without pay that a request takes on a day, in ms. */
export function getTimeOffRequestDuration(
  date: string,
  { submittedBy, timeUnit, dailyBalance }: TimeOffRequest,
  company: Company,
  employees: EmployeesById,
): { paidDuration: number; unpaidDuration: number } {
  // A day without a balance takes no leave.
  const { paid = 0, unpaid = 0 } = dailyBalance?.[date] ?? {};
  const employee = getEmployeeOrOwnerProfile(submittedBy, employees, company);
  // A balance in days is multiplied by the hours of the person's work day; one in hours is used as
  // it is.
  const hours = timeUnit === 'days' ? hoursOfWorkDay(employee?.regularWorkDay) : 1;
  // Rounding keeps whole milliseconds where a fraction such as 8.2 hours is not exact in floating
  // point.
  return { paidDuration: Math.round(paid * hours * HOUR_MS), unpaidDuration: Math.round(unpaid * hours * HOUR_MS) };
}

/** Whether a request stands: it is approved, or needs no approval. */
export function countsAsTimeOff({ requiresApproval, approvalStatus }: TimeOffRequest): boolean {
  return !requiresApproval || approvalStatus === 'approved';
}

/**
 * Null, zero and negative values fall back to the default, and larger ones are cut to the hours of
 * a day.
 */
function hoursOfWorkDay(regularWorkDay: number | null | undefined): number {
  return regularWorkDay && regularWorkDay > 0 ? Math.min(regularWorkDay, MOST_WORK_DAY_HOURS) : DEFAULT_WORK_DAY_HOURS;
}
