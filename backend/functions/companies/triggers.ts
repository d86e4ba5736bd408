import { isDeepStrictEqual } from 'node:util';
import { FieldValue } from 'firebase-admin/firestore';
import type { Change } from 'firebase-functions';
import type { DataSnapshot } from 'firebase-functions/database';
import type { Company } from '@/domain/records/company';
import { onAccessWritten, onDocumentWritten, onValueWritten } from '../shared/events';
import { accounts, database, firestore } from '../shared/firebase';
import { changeTotals } from '../totals/changes';
import { invites, mailInvite, shareInvitations, withdrawInvite } from './invitedAddresses';
import { syncCompany, syncMember } from './membership';
import { readEmployee, readRecord } from './records';

/** Admins lay people off, hire them back and delete them by writing the record alone. */
export const memberWritten = onAccessWritten('/CompaniesUsers/{pin}/{uid}', async ({ params: { pin, uid }, data }) => {
  await syncMember(pin, uid);
  if (['id', 'roleId', 'regularWorkDay'].some((field) => hasChanged(data, field))) await changeTotals(pin, 'all');
  const employee = await readEmployee(pin, uid);
  if (!employee) await removeLooseWage(pin, uid);
  if (!employee || employee.leftAt) await stopPushes(pin, uid);
  // Only an invitation that comes after a dismissal undoes it, and nobody waits for those who are hired back without one.
  const wasMember = data.before.exists() && !data.before.child('deleted').val();
  const isMember = employee !== null && !employee.deleted;
  if (wasMember !== isMember) {
    const { users } = await accounts.getUsers([{ uid }]);
    for (const { email } of users) if (email) await withdrawInvite(pin, email);
  }
});

/** An edit that was made offline may bring back the wage of somebody who is gone. */
export const wageWritten = onValueWritten('/Wages/{pin}/{uid}', async ({ params: { pin, uid } }) => {
  await removeLooseWage(pin, uid);
  await changeTotals(pin, 'all');
});

/** The settings by which hours are counted and paid. */
const PAY_SETTINGS: (keyof Company)[] = [
  'overtimeSettings',
  'paidBreaks',
  'shiftPremiums',
  'premiumsWithOvertime',
  'premiumsWithStat',
  'premiumBaseRateOvertime',
  'premiumBaseRateStat',
  'payPeriod',
  'cutOffs',
  'roleId',
  'regularWorkDay',
];

export const companyWritten = onAccessWritten('/Companies/{pin}', async ({ params: { pin }, data }) => {
  const isOther = (field: keyof Company) => hasChanged(data, field);
  if (isOther('employeeAccess') || isOther('owner') || isOther('adminIds')) await syncCompany(pin);
  if (isOther('name')) await renameUsage(pin);
  if (PAY_SETTINGS.some(isOther)) await changeTotals(pin, 'all');
});

function hasChanged({ before, after }: Change<DataSnapshot>, field: string): boolean {
  return !isDeepStrictEqual(before.child(field).val(), after.child(field).val());
}

/** Every address that was not there before gets a mail. */
export const emailInvitesWritten = onDocumentWritten('CompanyEmailInvites/{pin}', async ({ id, params, data }) => {
  await shareInvitations(params.pin);
  const emailsIn = (document: { get(field: string): unknown } | undefined) => {
    const emails = document?.get('emails');
    return Array.isArray(emails) ? emails.map(String) : [];
  };
  const before = emailsIn(data?.before);
  const still = (await invites.doc(params.pin).get()).data()?.emails ?? [];
  const added = emailsIn(data?.after).filter((email) => !before.includes(email) && still.includes(email));
  for (const email of new Set(added)) await mailInvite(id, params.pin, email);
});

async function removeLooseWage(pin: string, uid: string): Promise<void> {
  const [owner, employee] = await Promise.all([readRecord(`Companies/${pin}/owner`), readEmployee(pin, uid)]);
  if (owner !== uid && !employee) await database.ref(`Wages/${pin}/${uid}`).remove();
}

async function stopPushes(pin: string, uid: string): Promise<void> {
  const settings = await firestore.doc(`PushSettings/${pin}`).get();
  const lists = Object.entries(settings.data() ?? {}).filter(([, ids]) => Array.isArray(ids) && ids.includes(uid));
  if (lists.length === 0) return;
  await settings.ref.update(Object.fromEntries(lists.map(([kind]) => [kind, FieldValue.arrayRemove(uid)])));
}

async function renameUsage(pin: string): Promise<void> {
  const [name, usage] = await Promise.all([readRecord(`Companies/${pin}/name`), readRecord(`Analytics/${pin}`)]);
  if (name && usage) await database.ref(`Analytics/${pin}/name`).set(name);
}
