import type { Company, UsersCompaniesEntry } from '@/domain/records/company';
import type { Employee } from '@/domain/records/people';
import type { Schedule } from '@/domain/records/schedule';
import { isKey } from '../shared/callers';
import { database } from '../shared/firebase';

export const readEmployee = (pin: string, uid: string) => readRecord<Employee>(`CompaniesUsers/${pin}/${uid}`);

export const readCompanies = (uid: string) => readRecord<UsersCompaniesEntry>(`UsersCompanies/${uid}`);

/** Nothing for a record without a PIN, which counts as no company. */
export async function readCompany(pin: string): Promise<Company | null> {
  const company = isKey(pin) ? await readRecord<Company>(`Companies/${pin}`) : null;
  return company?.pin ? company : null;
}

/** What lies at a path that only checked writes reach. */
export async function readRecord<T>(path: string): Promise<T | null> {
  return (await database.ref(path).get()).val();
}

/** The schedules that edits have split off another one, by id. */
export async function readParts(pin: string, scheduleId: string): Promise<Record<string, Schedule>> {
  const parts = await database.ref(`Schedules/${pin}`).orderByChild('splitFrom').equalTo(scheduleId).get();
  return parts.val() ?? {};
}
