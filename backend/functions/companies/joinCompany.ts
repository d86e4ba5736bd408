import type { UserRecord } from 'firebase-admin/auth';
import { type CallableRequest, onCall } from 'firebase-functions/https';
import type { Company } from '@/domain/records/company';
import type { Employee } from '@/domain/records/people';
import { callerAccount, isKey, refusal, textsIn } from '../shared/callers';
import { database } from '../shared/firebase';
import { countCall, countUse } from '../shared/limits';
import { announceMember } from './announce';
import { withdrawInvite } from './invitedAddresses';
import { accessOf, beginMembership, syncMember, wasDismissed } from './membership';
import { readCompany, readEmployee, readRecord } from './records';

const MOST_FOR_PERSON = 10;
/** Wrong ones: a whole office may join within the hour. */
const MOST_FOR_NETWORK = 30;

interface Invitation {
  /** Of the company. */
  pin: string;
  claimedBy?: string;
}

/** Lets the caller take over the record that a company has prepared under a join PIN. */
export const joinCompany = onCall(async (request): Promise<Company> => {
  const { uid, email } = await callerAccount(request);
  await limitTries(uid, request);

  const { invitePin } = textsIn(request.data, 'invitePin');
  const invitation = isKey(invitePin) ? await readRecord<Invitation>(`PendingEmployees/${invitePin}`) : null;
  if (!invitation) {
    // The answer to the first call may have been lost.
    const joined = await findJoined(uid, invitePin);
    if (joined) return joined;
    throw refusal('invalid-pin');
  }
  const { pin } = invitation;
  const company = await readCompany(pin);
  if (!company) throw refusal('company-not-found');
  if (company.owner === uid) throw refusal('user-is-owner');
  const [own, prepared] = await Promise.all([readEmployee(pin, uid), readEmployee(pin, invitePin)]);
  if (accessOf(company, uid, own)) throw refusal('already-joined-company');
  const record = prepared?.pending && !prepared.deleted ? prepared : own;
  // Somebody who left may come back with their old PIN. Somebody who was dismissed may not, and has seen those of others.
  const isMeant = record === prepared || own?.pin === invitePin;
  if (await wasDismissed(pin, uid, own)) throw refusal('was-dismissed');
  if (!record || !isMeant) throw refusal('pending-employee-not-found');

  if (!(await claim(invitePin, uid))) throw refusal('invalid-pin');
  await takeOver(pin, invitePin, record, { uid, email });
  await Promise.all([syncMember(pin, uid), email && withdrawInvite(pin, email), announceMember(pin, uid, record.name)]);
  await countTry(request, -1);
  return company;
});

/** The company that the caller belongs to by this PIN. */
async function findJoined(uid: string, invitePin: string): Promise<Company | undefined> {
  const used = (await readRecord<Record<string, string>>(`UsedPins/${uid}`)) ?? {};
  const pin = Object.keys(used).find((company) => used[company] === invitePin);
  const company = pin ? await readCompany(pin) : null;
  return company && accessOf(company, uid, await readEmployee(company.pin, uid)) ? company : undefined;
}

async function limitTries(uid: string, request: CallableRequest): Promise<void> {
  const allowed = (await countUse('joinPinsOf', uid, MOST_FOR_PERSON)) && (await countTry(request));
  if (!allowed) throw refusal('too-many-requests', 'resource-exhausted');
}

const countTry = ({ rawRequest }: CallableRequest, uses?: -1) =>
  countCall('joinPinsFrom', rawRequest, MOST_FOR_NETWORK, uses);

/** Two people may type the same PIN at once; it is good for the first of them. */
async function claim(invitePin: string, uid: string): Promise<boolean> {
  const { snapshot } = await database
    .ref(`PendingEmployees/${invitePin}`)
    .transaction((stored: Invitation | null) => stored && { ...stored, claimedBy: stored.claimedBy ?? uid });
  return snapshot.child('claimedBy').val() === uid;
}

async function takeOver(
  pin: string,
  invitePin: string,
  record: Employee,
  { uid, email = '' }: Pick<UserRecord, 'uid' | 'email'>,
): Promise<void> {
  await database.ref().update({
    [`CompaniesUsers/${pin}/${uid}`]: {
      ...record,
      id: uid,
      email,
      pending: null,
      pin: null,
      deleted: null,
      leftAt: null,
      // Every member can read the PIN, so it proves no right: the owner grants these afterwards. A wage, too, is set anew.
      isAdmin: null,
      access: null,
    },
    [`CompaniesUsers/${pin}/${invitePin}`]: null,
    [`Wages/${pin}/${invitePin}`]: null,
    [`PendingEmployees/${invitePin}`]: null,
    [`UsedPins/${uid}/${pin}`]: invitePin,
    ...(await beginMembership(pin, uid)),
  });
}
