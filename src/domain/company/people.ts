import { HOUR_MS } from '../dates/dates';
import type { Chat } from '../records/chat';
import type { Company } from '../records/company';
import type { Job } from '../records/job';
import type { Employee } from '../records/people';
import type { WorkDay } from '../records/workDay';
import type { Maybe } from '../utils/types';
import { compareTexts } from '../utils/compareTexts';

export type EmployeesById = Readonly<Record<string, Employee>>;

// --- The owner has no employee record of their own, yet counts as one of the people everywhere.

export function checkForIsOwner(company: Maybe<Company>, userId: Maybe<string>): boolean {
  return Boolean(userId) && company?.owner === userId;
}

export function checkForIsAdmin(company: Maybe<Company>, userId: Maybe<string>): boolean {
  return checkForIsOwner(company, userId) || isListed(company?.adminIds, userId);
}

/** `developerIds` is a setting of the build. */
export function userIsDeveloper(userId: Maybe<string>, developerIds: readonly string[]): boolean {
  return isListed(developerIds, userId);
}

export function hasJobAccess(job: Pick<Job, 'accessList'>, company: Maybe<Company>, userId: Maybe<string>): boolean {
  return checkForIsAdmin(company, userId) || isListed(job.accessList, userId);
}

/** A copy of the company whose list of admins follows the employee's flag. */
export function updateCompanyOwner(company: Company, employee: Pick<Employee, 'id' | 'isAdmin'>): Company {
  const { id, isAdmin } = employee;
  const { adminIds } = company;
  if (isAdmin) return adminIds?.includes(id) ? { ...company } : { ...company, adminIds: [...(adminIds ?? []), id] };
  return adminIds ? { ...company, adminIds: adminIds.filter((adminId) => adminId !== id) } : { ...company };
}

export function employeeFromCompany(company: Company): Employee {
  return {
    id: company.owner,
    name: company.displayName ?? '',
    wage: wageText(company.ownerWage),
    roleId: company.roleId ?? null,
    isAdmin: true,
    color: company.color ?? null,
    regularWorkDay: company.regularWorkDay,
  };
}

export function getEmployeeOrOwnerProfile(
  userId: string,
  employees: Maybe<EmployeesById>,
  company: Maybe<Company>,
): Employee | undefined {
  if (company && checkForIsOwner(company, userId)) return employeeFromCompany(company);
  const employee = employees?.[userId];
  return employee && { ...employee, wage: wageText(employee.wage) };
}

// --- Wages and costs

/** An employee's wage; the owner's, without an employee. */
export function getWage(company: Maybe<Company>, employee?: Maybe<Pick<Employee, 'id' | 'wage'>>): number {
  const isOwner = !employee || checkForIsOwner(company, employee.id);
  return toNumber(isOwner ? company?.ownerWage : employee.wage);
}

/** Not rounded. */
export function getCost(duration: number, rate: number | string): number {
  return (duration / HOUR_MS) * toNumber(rate);
}

// --- Lists

/** Who has joined comes first, then by name. */
export function sortEmployeeCompareFunction(a: Employee, b: Employee): number {
  const pending = Number(Boolean(a.pending)) - Number(Boolean(b.pending));
  return pending || compareTexts(a.name, b.name);
}

export function sortEmployees(employees: Employee[]): Employee[] {
  return employees.sort(sortEmployeeCompareFunction);
}

/** Newest first. */
export function sortConversation(chats: Chat[]): Chat[] {
  return chats.sort((a, b) => (b.updatedAt ?? 0) - (a.updatedAt ?? 0));
}

// --- Roles: without a role nothing is filtered.

export function checkUserIdHasRole(
  company: Maybe<Company>,
  employees: Maybe<EmployeesById>,
  userId: string,
  roleId: Maybe<string>,
): boolean {
  if (!roleId) return true;
  return (checkForIsOwner(company, userId) ? company?.roleId : employees?.[userId]?.roleId) === roleId;
}

export function idsContainRoleId(
  company: Maybe<Company>,
  employees: Maybe<EmployeesById>,
  userIds: readonly string[],
  roleId: Maybe<string>,
): boolean {
  return userIds.some((userId) => checkUserIdHasRole(company, employees, userId, roleId));
}

export function filterWorkDaysByRoleId(
  company: Maybe<Company>,
  employees: Maybe<EmployeesById>,
  workDays: readonly WorkDay[],
  roleId: Maybe<string>,
): WorkDay[] {
  return workDays.filter(({ employeeID }) => checkUserIdHasRole(company, employees, employeeID, roleId));
}

function isListed(ids: Maybe<readonly string[]>, userId: Maybe<string>): boolean {
  return Boolean(userId && ids?.includes(userId));
}

function toNumber(value: Maybe<number | string>): number {
  return parseFloat(String(value)) || 0;
}

/** Keeps a readable wage as it is written, since the text is also the key of rate breakdowns. */
function wageText(wage: Maybe<number | string>): string {
  return wage == null || Number.isNaN(Number(wage)) ? '0' : String(wage);
}
