import { orderByChild, query, ref } from 'firebase/database';
import type { Employee } from '@/domain/records/people';
import { database, readValue } from '@/services/firebase/database';

/** All members of any company, without wages; null when it has none. */
export const fetchEmployees = (companyPin: string) => readValue<Record<string, Employee>>(membersOf(companyPin));

/** Without the wage. */
export const getEmployee = (companyPin: string, userId: string) =>
  readValue<Employee>(`CompaniesUsers/${companyPin}/${userId}`);

export const membersOf = (pin: string) => query(ref(database(), `CompaniesUsers/${pin}`), orderByChild('name'));
