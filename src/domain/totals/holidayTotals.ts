/*
 * Prices the stat pay entries that a holiday lists for one person and returns them as a totals
 * object, ready to be merged into a running count. The sum goes under statOff at the person's
 * wage, then the object is filed under its own employee and, on request, under the holiday's day.
 */
import { plainLaborRate } from '../pay/laborRates';
import { type EmployeesById, getCost, getEmployeeOrOwnerProfile } from '../company/people';
import { HOUR_MS } from '../dates/dates';
import type { Company } from '../records/company';
import type { Holiday, StatPayEntry } from '../records/holiday';
import type { TotalsData } from '../records/totals';
import { mergePartialNestedTotals } from './merge';

interface Options {
  company: Company;
  employees: EmployeesById;
  roleId?: string | null;
  showHolidayTotals?: boolean;
}

/** The pay of one person for a holiday off, unless they do not count. It adds a cost but no duration. */
export function getTotalsFromHoliday(
  holiday: Holiday,
  employeeId: string,
  /** Theirs. */
  statPay: readonly StatPayEntry[],
  { company, employees, roleId, showHolidayTotals }: Options,
): TotalsData | undefined {
  const employee = getEmployeeOrOwnerProfile(employeeId, employees, company);
  if (!employee || (roleId && employee.roleId !== roleId)) return undefined;

  const wage = employee.wage || '0';
  // A flat amount wins over hours, and text that is no number counts as 0. Hours of 5 and 3 at a
  // wage of 20 give 100 + 60 = 160.
  const costs = statPay.map(({ flatAmount, hours }) =>
    flatAmount ? Number(flatAmount) || 0 : getCost((Number(hours) || 0) * HOUR_MS, wage),
  );
  const cost = costs.reduce((sum, one) => sum + one, 0);
  const entry = { duration: 0, cost, taskId: null, laborRate: plainLaborRate(wage), employees: [employeeId] };
  const breakdowns = { statOff: { [wage]: entry } };
  // Without a paid record this is undefined, which leaves the mark of the merged whole alone,
  // though the cost still goes to the unpaid side.
  const isPaid = holiday.paid && Boolean(holiday.paid[employeeId]);
  const totals: TotalsData = {
    cost,
    statCost: cost,
    statOffCost: cost,
    breakdowns,
    wageNotSet: Number(wage) === 0,
    isPaid,
    ...(isPaid ? { paidCost: cost, paidBreakdowns: breakdowns } : { unpaidCost: cost, unpaidBreakdowns: breakdowns }),
  };
  // The person comes first, so that the holiday's entry takes over employeeTotals too.
  mergePartialNestedTotals('employeeTotals', employeeId, totals);
  if (showHolidayTotals) mergePartialNestedTotals('holidayTotals', holiday.date, totals);
  return totals;
}
