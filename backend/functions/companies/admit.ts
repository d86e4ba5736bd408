import type { UserRecord } from 'firebase-admin/auth';
import { MAX_EMPLOYEE_NAME_LENGTH } from '@/domain/constants';
import type { Company } from '@/domain/records/company';
import type { Employee } from '@/domain/records/people';
import { refusal } from '../shared/callers';
import { database } from '../shared/firebase';
import { announceMember } from './announce';
import { withdrawInvite } from './invitedAddresses';
import { accessOf, beginMembership, syncMember } from './membership';
import { readCompany, readEmployee } from './records';

/**
 * Makes somebody with an invitation a member under the name that they give themself. `check` fails when the invitation
 * does not hold.
 */
export async function admit(
  pin: string,
  { uid, email }: UserRecord,
  name: string,
  check: (former: Employee | null) => Promise<void>,
): Promise<Company | null> {
  if (!name) throw refusal('name-missing', 'invalid-argument');
  const company = await readCompany(pin);
  const former = company && (await readEmployee(pin, uid));
  // First, because after a lost answer the invitation is used up.
  if (accessOf(company, uid, former)) throw refusal('has-joined-company');
  await check(former);
  if (!company) return null;

  // Whoever comes back does so without the rights of before.
  const gone = { deleted: null, leftAt: null, isAdmin: null, access: null };
  const member = { ...former, ...gone, id: uid, name: name.slice(0, MAX_EMPLOYEE_NAME_LENGTH), email: email ?? null };
  await database.ref().update({
    [`CompaniesUsers/${pin}/${uid}`]: member,
    ...(await beginMembership(pin, uid)),
  });
  await Promise.all([syncMember(pin, uid), email && withdrawInvite(pin, email), announceMember(pin, uid, member.name)]);
  return company;
}
