import { instantOf } from '../dates/dates';
import { checkForIsOwner, type EmployeesById } from '../company/people';
import type { Company } from '../records/company';
import type { WorkDay } from '../records/workDay';
import type { Maybe } from '../utils/types';

const collator = new Intl.Collator();

/**
 * The order of every work-day list: newest day first, and within a day those with a start time before those without, named
 * employees before unnamed ones.
 */
export function compareWorkDays(
  company: Maybe<Company>,
  employees: Maybe<EmployeesById>,
  a: WorkDay,
  b: WorkDay,
): number {
  if (a.queryDate !== b.queryDate) return a.queryDate > b.queryDate ? -1 : 1;
  const [nameA, nameB] = [nameOf(company, employees, a), nameOf(company, employees, b)];
  const timed = Boolean(a.startTime);
  const rank = (workDay: WorkDay, name: string) => (workDay.startTime ? 0 : 2) + (name ? 0 : 1);
  return (
    rank(a, nameA) - rank(b, nameB) ||
    (timed && (collator.compare(nameA, nameB) || instantOf(a.startTime) - instantOf(b.startTime))) ||
    (b.updatedAt ?? 0) - (a.updatedAt ?? 0)
  );
}

function nameOf(company: Maybe<Company>, employees: Maybe<EmployeesById>, { employeeID }: WorkDay): string {
  const name = checkForIsOwner(company, employeeID) ? company?.displayName : employees?.[employeeID]?.name;
  return name ?? '';
}
