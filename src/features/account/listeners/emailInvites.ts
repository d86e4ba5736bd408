import { query, where } from 'firebase/firestore';
import type { CompanyEmailInvite } from '@/domain/records/invitations';
import { addDocumentListener, addFirestoreListener } from '@/services/listeners/firestoreListener';
import { type Stop, uniqueListenerId } from '@/services/listeners/listenersManager';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser } from '@/store/selectors/getters';
import { loadCompanyInvites } from '../operations/companyInvites';
import { emailInvitesOf, invitations } from '../references';

/** Reads the invitations again whenever other companies invite the user than those held. */
export function listenToCompanyInvites(): AppThunk<Stop> {
  return (dispatch, getState) => {
    const email = getActiveUser(getState()).email?.toLowerCase();
    if (!email) return () => {};
    const own = query(invitations(), where('email', '==', email));
    return addFirestoreListener(uniqueListenerId('company_invites'), own, ({ docs }) => {
      const held = new Set(getState().companyInvites.companyInvites.map(({ pin }) => pin));
      const inviting = docs.map((invitation) => invitation.data().pin);
      if (inviting.length === held.size && inviting.every((pin) => held.has(pin))) return;
      // The store tells that it failed.
      dispatch(loadCompanyInvites()).catch(() => {});
    });
  };
}

/** Hands over nothing while the company has invited nobody by e-mail. */
export function listenToPendingEmailInvites(
  pin: string,
  callback: (invitations: CompanyEmailInvite | undefined) => void,
): Stop {
  return addDocumentListener(uniqueListenerId('pending_email_invites'), emailInvitesOf(pin), (snapshot) => {
    const emails: unknown = snapshot.get('emails');
    callback(Array.isArray(emails) ? { emails } : undefined);
  });
}
