import { onCall } from 'firebase-functions/https';
import type { Company } from '@/domain/records/company';
import { readSettings } from '../../settings';
import { callerAccount, refusal } from '../shared/callers';
import { database } from '../shared/firebase';
import { isCompany } from './fields';
import { syncMember } from './membership';
import { readCompany, readRecord } from './records';
import { readVersion } from './usage';

/** Makes the caller the owner of a new company. The same call again, after a lost answer, succeeds as well. */
export const addCompany = onCall(async (request) => {
  const { uid, email } = await callerAccount(request);
  const { data } = request;
  if (!isCompany(data) || data.pin !== uid || data.owner !== uid) throw refusal('invalid-company', 'invalid-argument');
  if (!readSettings().NEW_COMPANIES && !(await readCompany(uid))) throw refusal('by-invitation', 'permission-denied');
  // What is left of the company before would take the new one's records along.
  if (await readRecord(`Deletions/${uid}`)) throw refusal('still-deleting', 'unavailable');
  await create(data, email);
});

async function create({ ownerWage, ...company }: Company, email = ''): Promise<void> {
  const { pin, name, owner, initDate = '', platform = 'web' } = company;
  const { snapshot } = await database
    .ref(`Companies/${pin}`)
    .transaction((stored: Company | null) => (stored ? undefined : { ...company, email }));
  if (snapshot.child('initDate').val() !== (initDate || null)) throw refusal('already-exists', 'already-exists');

  // An earlier try may have ended before this.
  if (!(await readRecord(`Analytics/${pin}`))) {
    const lastActive = new Date().toISOString();
    const version = await readVersion(owner);
    await database.ref().update({
      [`UsersCompanies/${owner}/pins/${pin}`]: true,
      [`Wages/${pin}/${owner}`]: ownerWage || null,
      [`Analytics/${pin}`]: { pin, name, owner, initDate, lastActive, platform, usage: 0, ...version },
    });
  }
  await syncMember(pin, owner);
}
