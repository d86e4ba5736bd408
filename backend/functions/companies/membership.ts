import { isDeepStrictEqual } from 'node:util';
import { hasAccess } from '@/domain/company/access';
import type { Company, FormerMember } from '@/domain/records/company';
import type { Employee } from '@/domain/records/people';
import { refusal } from '../shared/callers';
import { collection, database } from '../shared/firebase';
import { fewAtOnce } from '../shared/turns';
import { readCompanies, readCompany, readEmployee, readRecord } from './records';

/** What somebody may do in a company. The rules of Firestore and Storage read it, since they see no member records. */
export interface Access {
  role: 'owner' | 'admin' | 'employee';
  wages: boolean;
  clients: boolean;
  invoices: boolean;
}

/** Nothing for whoever does not belong to the company. */
export function accessOf(company: Company | null, uid: string, employee: Employee | null): Access | null {
  if (!company?.owner) return null;
  if (company.owner === uid) return { role: 'owner', wages: true, clients: true, invoices: true };
  if (!employee?.id || employee.deleted || employee.pending) return null;
  const isAdmin = employee.isAdmin === true;
  const may = (kind: 'wages' | 'clients' | 'invoices') =>
    hasAccess(isAdmin, employee.access, company.employeeAccess, kind);
  return {
    role: isAdmin ? 'admin' : 'employee',
    wages: may('wages'),
    clients: may('clients'),
    invoices: may('invoices'),
  };
}

/**
 * Whether the company has sent somebody away. Only an invitation of their address undoes that, not what is open to
 * everybody.
 */
export async function wasDismissed(pin: string, uid: string, employee: Employee | null): Promise<boolean> {
  if (employee) return Boolean(employee.deleted && !employee.leftAt);
  // Deleted for good. The lists that remember it may not have followed yet.
  const [companies, former] = await Promise.all([readCompanies(uid), readFormer(pin, uid)]);
  if (former) return !former.hasLeft;
  const isListed = Boolean(companies?.pins?.[pin]) || companies?.pin === pin;
  // They may have joined since, from another tab.
  return isListed && !(await readEmployee(pin, uid));
}

export async function requireAdmin(pin: string, uid: string): Promise<void> {
  const company = await readCompany(pin);
  const access = company && accessOf(company, uid, await readEmployee(pin, uid));
  if (access?.role !== 'owner' && access?.role !== 'admin') throw refusal('permission-denied', 'permission-denied');
}

/** The owner and the admins who are still there. */
export async function readAdmins(pin: string): Promise<string[]> {
  const company = await readCompany(pin);
  return company ? [company.owner, ...Object.values(company.adminIds ?? {})] : [];
}

const MOST_RUNS = 5;

/**
 * Brings everything that follows from a person's record in line with it: their list of companies, the company's list of
 * admins and what the rules read. The record may change meanwhile, so it looks again until nothing is left to do.
 */
export async function syncMember(pin: string, uid: string): Promise<void> {
  for (let run = 0; run < MOST_RUNS; run++) if (!(await correct(pin, uid))) return;
}

/** The same for everybody whose access is not as the company's records say. Returns their ids. */
export async function syncCompany(pin: string): Promise<string[]> {
  const [company, employees, mirror] = await Promise.all([
    readRecord<Company>(`Companies/${pin}`),
    readRecord<Record<string, Employee>>(`CompaniesUsers/${pin}`),
    mirrorOf(pin).get(),
  ]);
  const mirrored = new Map(mirror.docs.map((document) => [document.id, document.data()]));
  const admins = Object.values(company?.adminIds ?? {});
  const access = (uid: string) => accessOf(company, uid, employees?.[uid] ?? null);
  const isAdmin = (uid: string) => access(uid)?.role === 'admin';
  // At one go: owners write the list themselves, and may have invented a thousand names.
  if (!admins.every(isAdmin)) {
    await database
      .ref(`Companies/${pin}/adminIds`)
      .transaction((stored: string[] | null) => Object.values(stored ?? {}).filter(isAdmin));
  }
  const people = new Set([...Object.keys(employees ?? {}), ...mirrored.keys()]);
  if (company?.owner) people.add(company.owner);
  const listed = new Set(admins);
  const wrong = [...people].filter(
    (uid) => listed.has(uid) !== isAdmin(uid) || !isMirrored(access(uid), mirrored.get(uid)),
  );
  await fewAtOnce(wrong, (uid) => syncMember(pin, uid));
  return wrong;
}

type Mirrored = Access & { updatedAt: number };

const mirrorOf = (pin: string) => collection<Mirrored>(`CompanyMembers/${pin}/Members`);

function isMirrored(access: Access | null, mirrored: Mirrored | undefined): boolean {
  if (!access || !mirrored) return !access && !mirrored;
  const { updatedAt: _, ...held } = mirrored;
  return isDeepStrictEqual(held, access);
}

/** Whether something was wrong. */
async function correct(pin: string, uid: string): Promise<boolean> {
  const mirror = mirrorOf(pin).doc(uid);
  const [company, employee, companies, mirrored] = await Promise.all([
    readRecord<Company>(`Companies/${pin}`),
    readEmployee(pin, uid),
    readCompanies(uid),
    mirror.get(),
  ]);
  const access = accessOf(company, uid, employee);
  const corrections: Promise<unknown>[] = [];

  const changes: Record<string, true | number | FormerMember | null> = {};
  const isStillNamed = !access && companies?.pin === pin;
  if (isStillNamed || (companies?.pins?.[pin] ?? false) !== (access !== null)) {
    Object.assign(changes, listCompany(pin, uid, access !== null, employee?.leftAt));
    const former = access && (await readFormer(pin, uid));
    // Otherwise an old list lacks a company to which somebody has belonged for long.
    if (former) Object.assign(changes, noteGap(pin, uid, former));
  }
  if (isStillNamed) changes[`UsersCompanies/${uid}/pin`] = null;
  // Hired back after leaving.
  if (access && employee?.leftAt) changes[`CompaniesUsers/${pin}/${uid}/leftAt`] = null;
  if (Object.keys(changes).length > 0) corrections.push(database.ref().update(changes));

  const isAdmin = access?.role === 'admin';
  if (Object.values(company?.adminIds ?? {}).includes(uid) !== isAdmin) corrections.push(listAdmin(pin, uid, isAdmin));

  if (!isMirrored(access, mirrored.data())) {
    corrections.push(access ? mirror.set({ ...access, updatedAt: Date.now() }) : mirror.delete());
  }

  await Promise.all(corrections);
  return corrections.length > 0;
}

export const readFormer = (pin: string, uid: string) => readRecord<FormerMember>(`FormerMembers/${uid}/${pin}`);

/** The changes that put a company into a person's list or out of it. Records of former members can be found later, too. */
export function listCompany(pin: string, uid: string, isMember: boolean, leftAt?: number) {
  const former: FormerMember = { since: leftAt ?? Date.now(), hasLeft: leftAt !== undefined };
  return {
    [`UsersCompanies/${uid}/pins/${pin}`]: isMember || null,
    [`FormerMembers/${uid}/${pin}`]: isMember ? null : former,
  };
}

/** The changes that make somebody a member from now on. */
export const beginMembership = async (pin: string, uid: string) => ({
  ...listCompany(pin, uid, true),
  ...noteGap(pin, uid, await readFormer(pin, uid)),
});

const noteGap = (pin: string, uid: string, former: FormerMember | null) => ({
  [`MembershipGaps/${uid}/${pin}/${former?.since ?? 0}`]: Date.now(),
});

/** Others change the same list, so only the one entry may. */
async function listAdmin(pin: string, uid: string, isAdmin: boolean): Promise<void> {
  await database.ref(`Companies/${pin}/adminIds`).transaction((stored: string[] | null) => {
    const ids = Object.values(stored ?? {});
    if (ids.includes(uid) === isAdmin) return stored;
    return isAdmin ? [...ids, uid] : ids.filter((id) => id !== uid);
  });
}
