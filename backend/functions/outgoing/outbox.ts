import type { DocumentReference } from 'firebase-admin/firestore';
import { onSchedule } from 'firebase-functions/scheduler';
import { pause } from '@/domain/utils/pause';
import { collection, createOnce, database, firestore } from '../shared/firebase';
import { createMailer, type Mail } from './mailer';
import { createPusher, type Device } from './pusher';

/** One outgoing message, kept as a document whose id says what it is about, so that nothing goes out twice. */
export type OutgoingMail = { channel: 'mail'; kind: string; to: string; subject: string; body: string; link?: string };
export type OutgoingPush = {
  channel: 'push';
  kind: string;
  /** User ids. */
  to: string[];
  subject: string;
  body: string;
  data: Record<string, string>;
};

type Entry = (OutgoingMail | OutgoingPush) & {
  /** What is "handed over" has files, which only the call has that made them: nobody else can send it. */
  status: 'waiting' | 'sending' | 'handed over' | 'sent' | 'failed';
  tries: number;
  /** Of the last change of the status. */
  at: number;
};

/** Over a day: a mail server may be down for hours, or its password be wrong. */
const MOST_TRIES = 9;
const FIRST_PAUSE = 5 * 60_000;
/** A process that died while sending leaves its entry behind. */
const ABANDONED_AFTER = 10 * 60_000;
/** What makes files and mails them ends by then. */
const LONGEST_CALL = 2 * 60_000;

const outbox = collection<Entry>('Outbox');

/** Sends now; what does not go out is tried again, at first after five minutes. False while it still waits. */
export async function send(key: string, message: OutgoingMail | OutgoingPush): Promise<boolean> {
  const entry: Entry = { ...message, status: 'waiting', tries: 0, at: Date.now() };
  const reference = outbox.doc(key);
  return (await createOnce(reference, entry)) ? dispatch(reference) : true;
}

/**
 * Mails with files go out at once, for an entry has no room for them. What is kept of one ends a second try, and whoever sends
 * the same at the same instant waits for how that ends.
 */
export async function sendWithFiles(mail: Mail): Promise<void> {
  const reference = outbox.doc(mail.key);
  let other = await takeOver(reference, mail);
  while (other === 'handed over') {
    await pause(100);
    other = await takeOver(reference, mail);
  }
  if (other) return;
  try {
    await createMailer().send(mail);
  } catch (error) {
    await reference.delete();
    throw error;
  }
  // It is out, whatever comes of the note.
  await reference.update({ status: 'sent', at: Date.now() }).catch(console.error);
}

/** Answers with the status of the entry that keeps the caller from sending, if there is one. */
function takeOver(
  reference: DocumentReference<Entry>,
  { kind, to, subject }: Mail,
): Promise<Entry['status'] | undefined> {
  return firestore.runTransaction(async (transaction) => {
    const entry = (await transaction.get(reference)).data();
    const isAbandoned = entry?.status === 'handed over' && entry.at < Date.now() - LONGEST_CALL;
    if (entry && !isAbandoned) return entry.status;
    const at = Date.now();
    transaction.set(reference, { channel: 'mail', kind, to, subject, body: '', status: 'handed over', tries: 1, at });
    return undefined;
  });
}

/** Whether such a message was ever handed over. */
export const isKnown = async (key: string): Promise<boolean> => (await outbox.doc(key).get()).exists;

export const sendOutbox = onSchedule('every 5 minutes', async () => {
  const { docs } = await outbox.where('status', 'in', ['waiting', 'sending']).get();
  for (const entry of docs) if (isDue(entry.data())) await dispatch(entry.ref);
});

function isDue({ tries, at }: Entry): boolean {
  const waited = Date.now() - at;
  // The machine's clock was ahead then.
  return waited < 0 || waited >= (2 ** Math.max(0, tries - 1) - 1) * FIRST_PAUSE;
}

async function dispatch(reference: DocumentReference<Entry>): Promise<boolean> {
  const entry = await claim(reference);
  if (!entry) return false;
  try {
    await (entry.channel === 'mail' ? deliverMail(reference.id, entry) : deliverPush(entry));
  } catch (error) {
    console.error(`The message ${reference.id} did not go out (${entry.tries} of ${MOST_TRIES}).`, error);
    const given = entry.tries >= MOST_TRIES;
    await reference.update({ status: given ? 'failed' : 'waiting', at: Date.now(), ...(given ? { link: '' } : {}) });
    return false;
  }
  // Whoever reads this later must not find a link that still works.
  await reference.update({ status: 'sent', at: Date.now(), link: '' });
  return true;
}

/** Only one process at a time may send an entry. */
function claim(reference: DocumentReference<Entry>): Promise<Entry | undefined> {
  return firestore.runTransaction(async (transaction) => {
    const entry = (await transaction.get(reference)).data();
    const abandoned = entry?.status === 'sending' && entry.at < Date.now() - ABANDONED_AFTER;
    if (!entry || (entry.status !== 'waiting' && !abandoned)) return undefined;
    const claimed: Entry = { ...entry, status: 'sending', tries: entry.tries + 1, at: Date.now() };
    transaction.set(reference, claimed);
    return claimed;
  });
}

function deliverMail(key: string, { kind, to, subject, body, link }: OutgoingMail): Promise<void> {
  return createMailer().send({ key, kind, to, subject, text: link ? `${body}\n\n${link}\n` : `${body}\n` });
}

async function deliverPush({ to, subject, body, data }: OutgoingPush): Promise<void> {
  const devices = (await Promise.all(to.map(devicesOf))).flat();
  if (devices.length === 0) return;
  const { dead } = await createPusher().send(devices, { title: subject, body, data });
  const removed = dead.map(({ uid, deviceId }) => [`DeviceTokens/${uid}/${deviceId}`, null]);
  if (removed.length > 0) await database.ref().update(Object.fromEntries(removed));
}

async function devicesOf(uid: string): Promise<Device[]> {
  const tokens: unknown = (await database.ref(`DeviceTokens/${uid}`).get()).val();
  return Object.entries(tokens ?? {}).map(([deviceId, token]) => ({ uid, deviceId, token: String(token) }));
}
