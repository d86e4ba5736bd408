import { setTimeout } from 'node:timers/promises';
import { cert, getApps, initializeApp } from 'firebase-admin/app';
import { getMessaging, type Messaging } from 'firebase-admin/messaging';
import { PUSH_CHANNEL } from '@/domain/constants';
import { database } from '../shared/firebase';
import { keepLocally, localOutbox } from './localOutbox';

export interface Device {
  uid: string;
  deviceId: string;
  token: string;
}

interface Push {
  title: string;
  body: string;
  data: Record<string, string>;
}

export interface Pusher {
  /** Tells which devices can no longer be reached. */
  send(to: readonly Device[], push: Push): Promise<{ dead: Device[] }>;
}

export function createPusher(): Pusher {
  const outbox = localOutbox();
  return outbox ? localPusher(outbox, process.env.GOOGLE_APPLICATION_CREDENTIALS) : cloudPusher(getMessaging());
}

const MOST_AT_ONCE = 500;
const GONE = ['messaging/registration-token-not-registered', 'messaging/invalid-registration-token'];

/** iPhones are silent unless told, and Android files a push without a channel under "Miscellaneous". */
const onPhones = {
  apns: { payload: { aps: { sound: 'default' } } },
  android: { notification: { channelId: PUSH_CHANNEL } },
};

const cloudPusher = (messaging: Messaging): Pusher => ({
  async send(to, { title, body, data }) {
    const notification = { title, body };
    const dead: Device[] = [];
    for (let start = 0; start < to.length; start += MOST_AT_ONCE) {
      const devices = to.slice(start, start + MOST_AT_ONCE);
      const tokens = devices.map(({ token }) => token);
      const { responses } = await messaging.sendEachForMulticast({ ...onPhones, tokens, notification, data });
      dead.push(...devices.filter((_, index) => GONE.includes(responses[index]?.error?.code ?? '')));
      for (const { error } of responses) if (error && !GONE.includes(error.code)) reportOnce(error);
    }
    return { dead };
  },
});

const reported = new Set<string>();

/** Each push would fail in the same way. */
function reportOnce({ code, message }: { code?: string; message: string }): void {
  const kind = code ?? message;
  if (!reported.has(kind)) console.error(`Phones miss pushes (${kind}): ${message}`);
  reported.add(kind);
}

/**
 * Web apps that are open on this machine hear of the push over their database connection, phones only through Google: in the
 * project of the company's own service account.
 */
function localPusher(outbox: string, serviceAccount?: string): Pusher {
  return {
    async send(to, push) {
      const people = [...new Set(to.map(({ uid }) => uid))];
      await keepLocally(outbox, { channel: 'push', to: people.join(', '), subject: push.title, text: push.body });
      const message = { ...push, id: crypto.randomUUID(), sentAt: Date.now() };
      await database.ref('Pushes').update(Object.fromEntries(people.map((uid) => [uid, message])));
      // Browsers make their tokens up.
      const phones = to.filter(({ token }) => !token.startsWith('web-'));
      if (!serviceAccount || phones.length === 0) return { dead: [] };
      // Without internet Google is waited for a minute, and the company's next events wait for this one.
      return Promise.race([sendToPhones(serviceAccount, phones, push), setTimeout(PATIENCE, { dead: [] })]);
    },
  };
}

const PATIENCE = 2000;

async function sendToPhones(
  serviceAccount: string,
  phones: readonly Device[],
  push: Push,
): Promise<{ dead: Device[] }> {
  try {
    return await cloudPusher(getMessaging(appOf(serviceAccount))).send(phones, push);
  } catch (error) {
    // Another try would tell the browsers again.
    reportOnce(error instanceof Error ? error : { message: String(error) });
    return { dead: [] };
  }
}

const appOf = (serviceAccount: string) =>
  getApps().find(({ name }) => name === 'phones') ?? initializeApp({ credential: cert(serviceAccount) }, 'phones');
