import { randomInt } from 'node:crypto';
import { type CallableRequest, onCall } from 'firebase-functions/https';
import type { Company } from '@/domain/records/company';
import type { CompanyInviteLink } from '@/domain/records/invitations';
import { callerAccount, callerId, isDeveloper, isKey, refusal, textsIn } from '../shared/callers';
import { onDocumentDeleted } from '../shared/events';
import { collection, firestore } from '../shared/firebase';
import { webUrl } from '../shared/webUrl';
import { admit } from './admit';
import { deleteResults } from './deletion';
import { requireAdmin, wasDismissed } from './membership';

interface StoredLink extends CompanyInviteLink {
  pin: string;
  expiry: number;
  /** When it was first shared. Older ones lack it. */
  begun?: number;
  createdBy: string;
}

const links = collection<StoredLink>('CompanyInviteLinks');
const newestOf = (pin: string) => links.where('pin', '==', pin).orderBy('expiry', 'desc').limit(1);

const LIFETIME = 7 * 86_400_000;

/**
 * The link of the last week, else a new one: all admins share it. It is about to be sent, so it works for another week, but no
 * longer: who was laid off may still have it.
 */
export const createCompanyInviteLink = onCall(async (request): Promise<CompanyInviteLink> => {
  const uid = callerId(request);
  const pin = readPin(request);
  await requireAdmin(pin, uid);
  return firestore.runTransaction(async (transaction) => {
    const { docs } = await transaction.get(newestOf(pin));
    const latest = docs[0]?.data();
    const isRecent = openLink(latest) && (latest?.begun ?? 0) > Date.now() - LIFETIME;
    const link = newLink(pin, uid, isRecent ? latest : undefined);
    transaction.set(links.doc(link.uid), link);
    return shared(link);
  });
});

export const getCompanyInviteLink = onCall(async (request): Promise<CompanyInviteLink | null> => {
  const uid = callerId(request);
  const pin = readPin(request);
  if (!isDeveloper(uid)) await requireAdmin(pin, uid);
  const { docs } = await newestOf(pin).get();
  return openLink(docs[0]?.data());
});

/** The app shows the newest link alone. Whoever deactivates it means also the one that others were sent the week before. */
export const inviteLinkDeleted = onDocumentDeleted('CompanyInviteLinks/{id}', async ({ data }) => {
  const link = data?.data();
  if (!link) return;
  const earlier = links.where('pin', '==', link.pin).where('expiry', '<', link.expiry);
  await deleteResults(earlier.orderBy('expiry', 'desc'));
});

/** The joined company, or nothing when it is gone. */
export const acceptCompanyInviteLink = onCall(async (request): Promise<Company | null> => {
  const account = await callerAccount(request);
  const { linkId, name } = textsIn(request.data, 'linkId', 'name');
  const link = isKey(linkId) ? (await links.doc(linkId).get()).data() : undefined;
  if (!link) throw refusal('link-not-found');
  return admit(link.pin, account, name, async (former) => {
    if (link.expiry <= Date.now()) throw refusal('link-expired');
    if (await wasDismissed(link.pin, account.uid, former)) throw refusal('was-dismissed');
  });
});

function readPin({ data }: CallableRequest): string {
  if (typeof data !== 'string' || !isKey(data)) throw refusal('invalid-company', 'invalid-argument');
  return data;
}

const shared = ({ uid, link, expiry }: StoredLink): CompanyInviteLink => ({ uid, link, expiry });

const openLink = (link: StoredLink | undefined) => (link && link.expiry > Date.now() ? shared(link) : null);

const newId = () => Array.from({ length: 32 }, () => LETTERS[randomInt(LETTERS.length)]).join('');

function newLink(
  pin: string,
  createdBy: string,
  { uid = newId(), begun = Date.now() }: Partial<StoredLink> = {},
): StoredLink {
  const parameters = new URLSearchParams({ deep_link_value: 'company_invite', deep_link_sub1: uid });
  const link = `${webUrl()}/company_invite?${parameters}`;
  return { uid, pin, link, expiry: Date.now() + LIFETIME, begun, createdBy };
}

const LETTERS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789';
