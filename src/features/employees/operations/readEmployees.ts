import type { Employee } from '@/domain/records/people';
import { readValue } from '@/services/firebase/database';
import { membersOf } from '../references';

/** All members of any company, without wages; null when it has none. */
export const fetchEmployees = (companyPin: string) => readValue<Record<string, Employee>>(membersOf(companyPin));
