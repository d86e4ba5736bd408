import { getEmployeeOrOwnerProfile } from '@/domain/company/people';
import type { Company } from '@/domain/records/company';
import type { PushSettings } from '@/domain/records/notification';
import type { Employee } from '@/domain/records/people';
import { isKey } from '../shared/callers';
import { accessOf, readAdmins } from '../companies/membership';
import { readCompany, readEmployee, readRecord } from '../companies/records';
import { firestore } from '../shared/firebase';

/** The admins who want this kind of notice, without the one who caused it. */
export async function adminsWanting(pin: string, kind: keyof PushSettings, actor: unknown): Promise<string[]> {
  const wanted: unknown = (await firestore.doc(`PushSettings/${pin}`).get()).get(kind);
  if (!Array.isArray(wanted) || wanted.length === 0) return [];
  return (await readAdmins(pin)).filter((uid) => uid !== actor && wanted.includes(uid));
}

/** Those of the people who still belong to the company, without the one who acted. Everybody when nobody is named. */
export async function membersAmong(pin: string, people: readonly string[] | null, actor: unknown): Promise<string[]> {
  const [company, employees] = await Promise.all([
    readRecord<Company>(`Companies/${pin}`),
    readRecord<Record<string, Employee>>(`CompaniesUsers/${pin}`),
  ]);
  const candidates = new Set(people ?? [company?.owner ?? '', ...Object.keys(employees ?? {})]);
  return [...candidates].filter((uid) => uid !== actor && accessOf(company, uid, employees?.[uid] ?? null));
}

export async function nameOf(pin: string, uid: string): Promise<string> {
  // Members write who did something.
  const [company, employee] = await Promise.all([readCompany(pin), isKey(uid) ? readEmployee(pin, uid) : null]);
  return getEmployeeOrOwnerProfile(uid, employee && { [uid]: employee }, company)?.name || 'Somebody';
}
