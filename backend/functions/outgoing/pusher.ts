import { getMessaging } from 'firebase-admin/messaging';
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
  return outbox && !process.env.GOOGLE_APPLICATION_CREDENTIALS ? localPusher(outbox) : cloudPusher;
}

const MOST_AT_ONCE = 500;
const GONE = ['messaging/registration-token-not-registered', 'messaging/invalid-registration-token'];

/** iPhones are silent unless told, and Android files a push without a channel under "Miscellaneous". */
const onPhones = {
  apns: { payload: { aps: { sound: 'default' } } },
  android: { notification: { channelId: PUSH_CHANNEL } },
};

const cloudPusher: Pusher = {
  async send(to, { title, body, data }) {
    const notification = { title, body };
    const dead: Device[] = [];
    for (let start = 0; start < to.length; start += MOST_AT_ONCE) {
      const devices = to.slice(start, start + MOST_AT_ONCE);
      const tokens = devices.map(({ token }) => token);
      const { responses } = await getMessaging().sendEachForMulticast({ ...onPhones, tokens, notification, data });
      dead.push(...devices.filter((_, index) => GONE.includes(responses[index]?.error?.code ?? '')));
    }
    return { dead };
  },
};

/** Web apps that are open on this machine hear of the push over their database connection. */
function localPusher(outbox: string): Pusher {
  return {
    async send(to, push) {
      const people = [...new Set(to.map(({ uid }) => uid))];
      await keepLocally(outbox, { channel: 'push', to: people.join(', '), subject: push.title, text: push.body });
      const message = { ...push, id: crypto.randomUUID(), sentAt: Date.now() };
      await database.ref('Pushes').update(Object.fromEntries(people.map((uid) => [uid, message])));
      return { dead: [] };
    },
  };
}
