import { arrayUnion, getDocFromServer } from 'firebase/firestore';
import { callFunction } from '@/services/firebase/functions';
import { serverTime } from '@/services/firebase/serverTime';
import { callChecked } from '@/services/server/callChecked';
import { saveOnline } from '@/services/server/saveOnline';
import { transact } from '@/services/server/transact';
import { TIME_LIMIT, withTimeLimit } from '@/services/server/withTimeLimit';
import type { AppThunk } from '@/store/dispatch';
import { getCompany, getEmployees } from '@/store/selectors/getters';
import { emailInvitesOf } from '../references';

interface InvitedEmails {
  emailsAdded: string[];
  /** They belong to members. */
  emailsNotAdded: string[];
}

/** Adds addresses to the company's invitations. The server mails to the new ones by itself. */
export function inviteCompanyEmails(pin: string, emails: readonly string[]): AppThunk<Promise<InvitedEmails>> {
  return async (_dispatch, getState) => {
    const members = Object.values(getEmployees(getState())).filter(({ deleted }) => !deleted);
    // The owner has no employee record: the company holds their address.
    const memberEmails = new Set([getCompany(getState()), ...members].map(({ email }) => email?.toLowerCase()));
    const addresses = [...new Set(emails.map((email) => email.toLowerCase()))];
    const emailsAdded = addresses.filter((email) => !memberEmails.has(email));
    const emailsNotAdded = addresses.filter((email) => memberEmails.has(email));
    const invites = { emails: arrayUnion(...emailsAdded) };
    const invited = await saveOnline(() =>
      transact(async (transaction) => {
        const stored: string[] = (await transaction.get(emailInvitesOf(pin))).get('emails') ?? [];
        transaction.set(emailInvitesOf(pin), invites, { merge: true });
        return stored;
      }),
    );
    await Promise.all(
      emailsAdded.filter((email) => invited.includes(email)).map((email) => resendCompanyEmailInvite(pin, email)),
    );
    return { emailsAdded, emailsNotAdded };
  };
}

export async function resendCompanyEmailInvite(companyPin: string, email: string): Promise<void> {
  await withTimeLimit(callFunction('sendCompanyEmailInvite', { companyPin, email }));
}

/** A request that a line has held up for too long must not withdraw what a colleague has sent since. */
export async function cancelCompanyEmailInvite(companyPin: string, email: string): Promise<void> {
  const until = new Date(serverTime() + TIME_LIMIT).toISOString();
  const isDone = async () => {
    const invited = await withTimeLimit(getDocFromServer(emailInvitesOf(companyPin)));
    return !invited.data()?.emails.includes(email);
  };
  await callChecked('cancelCompanyEmailInvite', { companyPin, email, until }, isDone, TIME_LIMIT);
}
