import { createHash } from 'node:crypto';
import { FieldValue } from 'firebase-admin/firestore';
import type { CompanyEmailInvite, Invitation } from '@/domain/records/invitations';
import { isKey } from '../shared/callers';
import { collection } from '../shared/firebase';
import { fewAtOnce, settle } from '../shared/turns';
import { send } from '../outgoing/outbox';
import { countMail, quote } from '../outgoing/recipients';
import { webUrl } from '../shared/webUrl';
import { readCompany } from './records';

/** The e-mail addresses that each company waits for. */
export const invites = collection<CompanyEmailInvite>('CompanyEmailInvites');

export async function isInvited(pin: string, email: string): Promise<boolean> {
  const invite = isKey(pin) ? await invites.doc(pin).get() : undefined;
  return invite?.data()?.emails.includes(email.toLowerCase()) ?? false;
}

export async function withdrawInvite(pin: string, email: string): Promise<void> {
  if (!(await isInvited(pin, email))) return;
  await invites.doc(pin).update({ emails: FieldValue.arrayRemove(email.toLowerCase()) });
}

/** Brings what the invited see in line with the company's list, which only its admins may read. */
export const shareInvitations = (pin: string) =>
  settle(async () => {
    const [invite, { docs }] = await Promise.all([invites.doc(pin).get(), invitations.where('pin', '==', pin).get()]);
    const emails = new Map(invite.data()?.emails.map((email) => [keyOf(pin, email), email]));
    const gone = docs.filter(({ id }) => !emails.delete(id));
    await fewAtOnce(gone, ({ ref }) => ref.delete());
    await fewAtOnce([...emails], ([id, email]) => invitations.doc(id).set({ pin, email }));
    return gone.length + emails.size > 0;
  });

const invitations = collection<Invitation>('Invitations');

const keyOf = (pin: string, email: string) => createHash('sha256').update(`${pin} ${email}`).digest('hex').slice(0, 32);

/** The cause keeps a mail from going out twice. False when it did not go out now. */
export async function mailInvite(cause: string, pin: string, email: string): Promise<boolean> {
  const company = await readCompany(pin);
  if (!company || !(await countMail('invites', pin, email))) return false;
  const name = quote(company.name);
  return send(`invite-${keyOf(pin, email)}-${cause}`, {
    channel: 'mail',
    kind: 'INVITATION',
    to: email,
    subject: `${name} invites you to Ovanto`,
    body: `${name} keeps its working hours with Ovanto and would like you to join. Open the link below and sign in or sign up with this e-mail address.`,
    link: `${webUrl()}/email_invite?deep_link_value=email_invite`,
  });
}
