import type { Company } from '@/domain/records/company';
import type { Employee } from '@/domain/records/people';
import { readCompany, readRecord } from './records';

export interface People {
  company: Company;
  employees: Record<string, Employee>;
}

/** A company with its people and what they earn, which their own records do not tell. Nothing when it is gone. */
export async function loadPeople(pin: string): Promise<People | null> {
  const [company, employees, wages] = await Promise.all([
    readCompany(pin),
    readRecord<Record<string, Employee>>(`CompaniesUsers/${pin}`),
    readRecord<Record<string, string>>(`Wages/${pin}`),
  ]);
  if (!company) return null;
  const paid = Object.entries(employees ?? {}).map(([uid, employee]) => [uid, { ...employee, wage: wages?.[uid] }]);
  return { company: { ...company, ownerWage: wages?.[company.owner] }, employees: Object.fromEntries(paid) };
}
