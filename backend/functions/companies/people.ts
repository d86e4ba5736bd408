import type { Company } from '@/domain/records/company';
import type { Employee } from '@/domain/records/people';
import { database } from '../shared/firebase';
import { readCompanies, readCompany, readEmployee, readRecord } from './records';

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

export const withoutWages = ({ company, employees }: People): People => ({
  company: { ...company, ownerWage: undefined },
  employees: Object.fromEntries(
    Object.entries(employees).map(([uid, person]) => [uid, { ...person, wage: undefined }]),
  ),
});

/** Brings the address of an account to its companies: a link in an e-mail changes it where nobody is signed in. */
export async function shareAddress(uid: string, email: string): Promise<void> {
  const pins = Object.keys((await readCompanies(uid))?.pins ?? {});
  await Promise.all(
    pins.map(async (pin) => {
      const [company, employee] = await Promise.all([readCompany(pin), readEmployee(pin, uid)]);
      const isOwner = company?.owner === uid;
      const record = isOwner ? company : employee;
      const place = isOwner ? `Companies/${pin}` : `CompaniesUsers/${pin}/${uid}`;
      if (record && record.email !== email) await database.ref(`${place}/email`).set(email);
    }),
  );
}
