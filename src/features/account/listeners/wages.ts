import { hasAccess } from '@/domain/company/access';
import type { Company } from '@/domain/records/company';
import type { Employee } from '@/domain/records/people';

type Employees = Readonly<Record<string, Employee>>;

/** Decimal texts by user id, the owner's among them. Those that the user may not see are absent. */
export type Wages = Readonly<Record<string, string>>;

/** Whether the server lets the user read everybody's wages. */
export function seesAllWages(company: Company, employees: Employees, userId: string): boolean {
  const member = employees[userId];
  return (
    company.owner === userId || hasAccess(member?.isAdmin === true, member?.access, company.employeeAccess, 'wages')
  );
}

export function withOwnerWage(company: Company, wages: Wages): Company {
  const ownerWage = wages[company.owner];
  return ownerWage === undefined ? company : { ...company, ownerWage };
}

/** Also lays what the user keeps for themself over their own record. */
export function withWages(employees: Employees, wages: Wages, userId: string | null): Record<string, Employee> {
  const people = Object.entries(employees).map(([id, employee]) => {
    const wage = wages[id];
    return [
      id,
      { ...employee, ...(wage === undefined ? {} : { wage }), ...(id === userId ? employee.personalData : {}) },
    ] as const;
  });
  return Object.fromEntries(people);
}
