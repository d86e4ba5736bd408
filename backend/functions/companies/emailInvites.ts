import { type CallableRequest, onCall } from 'firebase-functions/https';
import type { Company } from '@/domain/records/company';
import type { CompanyInvite } from '@/domain/records/invitations';
import { callerAccount, callerId, refusal, textsIn } from '../shared/callers';
import { admit } from './admit';
import { invites, isInvited, mailInvite, withdrawInvite } from './invitedAddresses';
import { accessOf, requireAdmin } from './membership';
import { shareAddress } from './people';
import { readCompany, readEmployee } from './records';

/** The companies that wait for the caller's address. Every device asks when it starts, so those of the caller hear of it, too. */
export const loadCompanyInvites = onCall(async (request): Promise<CompanyInvite[]> => {
  const { uid, email } = await callerAccount(request);
  if (!email) return [];
  await shareAddress(uid, email);
  const { docs } = await invites.where('emails', 'array-contains', email.toLowerCase()).get();
  const companies = await Promise.all(
    docs.map(async ({ id }) => {
      const [company, employee] = await Promise.all([readCompany(id), readEmployee(id, uid)]);
      return company && !accessOf(company, uid, employee) ? company : null;
    }),
  );
  return companies.filter((company) => company !== null).map(({ pin, name, logo = null }) => ({ pin, name, logo }));
});

/** The joined company, or nothing when it is gone. */
export const acceptCompanyEmailInvite = onCall(async (request): Promise<Company | null> => {
  const account = await callerAccount(request);
  const { companyPin, name } = textsIn(request.data, 'companyPin', 'name');
  return admit(companyPin, account, name, async () => {
    if (!account.email || !(await isInvited(companyPin, account.email))) throw refusal('link-not-found');
    // Anybody can sign up with an address that is not theirs.
    if (!account.emailVerified) throw refusal('email-not-verified');
  });
});

export const sendCompanyEmailInvite = onCall(async (request) => {
  const { companyPin, email } = await readInvite(request);
  if (!(await isInvited(companyPin, email))) throw refusal('not-invited', 'not-found');
  if (!(await mailInvite(`again-${Date.now()}`, companyPin, email))) throw refusal('mail-not-sent', 'unavailable');
});

export const cancelCompanyEmailInvite = onCall(async (request) => {
  const { companyPin, email } = await readInvite(request);
  const { until } = textsIn(request.data, 'until');
  // The caller has been told by then that it failed.
  if (Date.now() > Date.parse(until)) throw refusal('too-late', 'deadline-exceeded');
  await withdrawInvite(companyPin, email);
});

async function readInvite(request: CallableRequest) {
  const uid = callerId(request);
  const { companyPin, email } = textsIn(request.data, 'companyPin', 'email');
  await requireAdmin(companyPin, uid);
  return { companyPin, email };
}
