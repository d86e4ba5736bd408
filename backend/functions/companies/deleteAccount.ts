/*
 * Removes a person from everything that is filed under their id or address, then deletes the
 * account itself. After a check of the sign-in's age, each company they own is closed through the
 * queue in deletion.ts, and each other one is left with the hours in place. Invites, mails,
 * notices, settings and the records by user id follow.
 */
import { FieldPath, FieldValue } from 'firebase-admin/firestore';
import { onCall } from 'firebase-functions/https';
import { callerAccount, refusal } from '../shared/callers';
import { accounts, database, firestore } from '../shared/firebase';
import { closeCompany, deleteResults } from './deletion';
import { invites, withdrawInvite } from './invitedAddresses';
import { leave } from './leaveCompany';
import { readCompanies, readCompany, readEmployee, readRecord } from './records';

const RECENT_SECONDS = 300;

/** Deletes the caller's account with all that is theirs. The account goes last, so that a broken try can be repeated. */
export const deleteAccount = onCall(async (request) => {
  const { uid, email } = await callerAccount(request);
  const signedInAt = request.auth?.token.auth_time ?? 0;
  // auth_time is in seconds, hence the division. A sign-in 299 seconds ago passes and one 301
  // seconds ago is refused; a missing time counts as 0 and is refused too.
  if (Date.now() / 1000 - signedInAt > RECENT_SECONDS) throw refusal('recent-sign-in-needed', 'unauthenticated');

  const { pins = {}, pin: older = uid } = (await readCompanies(uid)) ?? {};
  const former = (await readRecord<object>(`FormerMembers/${uid}`)) ?? {};
  // Former companies are included because their entries may still hold the email. The set visits a
  // PIN once even if several sources name it.
  for (const pin of new Set([uid, older, ...Object.keys(pins), ...Object.keys(former)])) await part(pin, uid);
  if (email) await forgetAddress(email);
  await forgetNotices(uid);
  for (const name of ['InvoiceSettings', 'UserSettings', 'UserVersions', 'Receipts', 'CompanyOnboardingChecklist']) {
    await firestore.doc(`${name}/${uid}`).delete();
  }
  const own = [
    'UsersCompanies',
    'FormerMembers',
    'MembershipGaps',
    'ClosedCompanies',
    'UsedPins',
    'DeviceTokens',
    'Pushes',
  ];
  // Has to follow the loop, since closeCompany writes to ClosedCompanies for the caller as well if
  // they are listed as a member.
  await database.ref().update(Object.fromEntries(own.map((name) => [`${name}/${uid}`, null])));
  await accounts.deleteUser(uid);
});

/** An own company ends. Elsewhere the hours stay, to be paid, under the name alone. */
async function part(pin: string, uid: string): Promise<void> {
  const company = await readCompany(pin);
  if (company?.owner === uid) return closeCompany(company);
  await leave(pin, uid);
  // Without this check the update would create an entry for somebody who has none.
  if (await readEmployee(pin, uid)) {
    await database.ref(`CompaniesUsers/${pin}/${uid}`).update({ email: null, accountDeleted: true });
  }
}

async function forgetAddress(email: string): Promise<void> {
  const { docs } = await invites.where('emails', 'array-contains', email.toLowerCase()).get();
  await Promise.all(docs.map(({ id }) => withdrawInvite(id, email)));
  await deleteResults(firestore.collection('Outbox').where('to', '==', email));
}

const AT_ONCE = 200;

/**
 * Needs no cursor: taking the id out of userIds removes a notice from the query, so the next read
 * brings others. With 450 notices it reads 200, 200, 50 and then none.
 */
async function forgetNotices(uid: string): Promise<void> {
  const notices = firestore.collection('Notifications').where('userIds', 'array-contains', uid);
  for (;;) {
    const { docs } = await notices.limit(AT_ONCE).get();
    if (docs.length === 0) return;
    const batch = firestore.batch();
    for (const { ref } of docs) {
      // FieldPath takes the id as one literal segment, where a string with dots would be split
      // into a path.
      batch.update(ref, 'userIds', FieldValue.arrayRemove(uid), new FieldPath('unreadUsers', uid), FieldValue.delete());
    }
    await batch.commit();
  }
}
