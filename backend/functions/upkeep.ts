import type { CollectionReference } from 'firebase-admin/firestore';
import { onSchedule } from 'firebase-functions/scheduler';
import { addDays, toDay } from '@/domain/dates/dates';
import { isKey } from './shared/callers';
import { deleteResults } from './companies/deletion';
import { deleteLooseFiles } from './companies/files';
import { syncCompany } from './companies/membership';
import { readRecord } from './companies/records';
import { countUsage } from './companies/usage';
import { checkDays } from './days/check';
import { checkFiles, filesOf } from './files/folders';
import { database, firestore } from './shared/firebase';
import type { Window } from './shared/limits';
import { deleteOldTotals } from './totals/cache';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;

const DAYS_EITHER_SIDE = 31;

/** Puts right what a trigger may have missed, in the companies that were active since the last time. */
export const checkCompanies = onSchedule(
  { schedule: '30 2 * * *', timeZone: 'UTC', timeoutSeconds: 1800 },
  async () => {
    const usage = (await readRecord<Record<string, Usage>>('Analytics')) ?? {};
    const today = toDay(Date.now());
    const range = { start: addDays(today, -DAYS_EITHER_SIDE), end: addDays(today, DAYS_EITHER_SIDE) };
    for (const [pin, { lastActive = '', usage: workDays }] of Object.entries(usage)) {
      const isActive = Date.parse(lastActive) > Date.now() - 2 * DAY;
      if (isActive) {
        report(pin, 'Access', await syncCompany(pin));
        report(pin, 'Days', await checkDays(pin, range));
        report(pin, 'Folders', await checkFiles(pin));
      }
      if (isActive || workDays) await countUsage(pin);
    }
  },
);

interface Usage {
  lastActive?: string;
  usage?: number;
}

function report(pin: string, what: string, wrong: readonly string[]): void {
  if (wrong.length > 0) console.warn(`${what} of the company ${pin} differed from its records:`, wrong.join(', '));
}

/** Open planners ask again for the totals that they show. */
export const forgetTotals = onSchedule('every 5 minutes', deleteOldTotals);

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
  // Most people never clear theirs, and in a large company a day's chat leaves a megabyte of them.
  await deleteOlder(firestore.collection('Notifications'), 'timestamp', 90);
  await deleteOlder(firestore.collection('CompanyInviteLinks'), 'expiry');
  await deleteOlder(firestore.collection('Outbox'), 'at');
  await deleteLooseFiles(async (pin, id) => isKey(pin) && isKey(id) && (await filesOf(pin).doc(id).get()).exists);
});

const deleteOlder = (documents: CollectionReference, field: string, days = 30) =>
  deleteResults(documents.where(field, '<', Date.now() - days * DAY));
