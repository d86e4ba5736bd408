import type { Employee } from '@/domain/records/people';
import { readValue } from '@/services/firebase/database';
import { membersOf } from '../references';

/** All members of any company, without wages; null when it has none. */
export const fetchEmployees = (companyPin: string) => readValue<Record<string, Employee>>(membersOf(companyPin));

/** Without the wage. */
export const getEmployee = (companyPin: string, userId: string) =>
  readValue<Employee>(`CompaniesUsers/${companyPin}/${userId}`);
