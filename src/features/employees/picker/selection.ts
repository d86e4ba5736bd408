import type { Employee } from '@/domain/records/people';

/** The members with the role, if one is given, whose name begins with the search text. */
export function filterEmployees(employees: readonly Employee[], roleId: string | undefined, search: string) {
  const start = search.toUpperCase();
  return employees.filter(
    (employee) => (!roleId || employee.roleId === roleId) && employee.name.toUpperCase().startsWith(start),
  );
}
