import type { CollectionReference } from 'firebase-admin/firestore';
import { onSchedule } from 'firebase-functions/scheduler';
import { deleteResults } from './companies/deletion';
import { syncCompany } from './companies/membership';
import { readRecord } from './companies/records';
import { database, firestore } from './firebase';
import type { Window } from './limits';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;

/** Puts right what a trigger may have missed, in the companies that were active since the last time. */
export const checkMembers = onSchedule({ schedule: '30 2 * * *', timeZone: 'UTC' }, async () => {
  const usage = (await readRecord<Record<string, { lastActive?: string }>>('Analytics')) ?? {};
  for (const [pin, { lastActive = '' }] of Object.entries(usage)) {
    if (!(Date.parse(lastActive) > Date.now() - 2 * DAY)) continue;
    const wrong = await syncCompany(pin);
    if (wrong.length > 0) console.warn(`Access in the company ${pin} was not as recorded for:`, wrong.join(', '));
  }
});

/** Removes what has served its time. */
export const cleanUp = onSchedule({ schedule: '30 3 * * *', timeZone: 'UTC' }, async () => {
  const limits = (await readRecord<Record<string, Record<string, Window>>>('Limits')) ?? {};
  const over = Object.entries(limits).flatMap(([kind, windows]) =>
    Object.entries(windows)
      .filter(([, { since }]) => since < Date.now() - HOUR)
      .map(([key]) => [`Limits/${kind}/${key}`, null]),
  );
  if (over.length > 0) await database.ref().update(Object.fromEntries(over));

  await deleteResults(firestore.collection('Notifications').where('userIds', '==', []));
  await deleteOlder(firestore.collection('CompanyInviteLinks'), 'expiry');
  await deleteOlder(firestore.collection('Outbox'), 'at');
});

const deleteOlder = (documents: CollectionReference, field: string) =>
  deleteResults(documents.where(field, '<', Date.now() - 30 * DAY));
