import type { Notification, PushMessageData } from '@/domain/records/notification';
import { collection, createOnce } from '../shared/firebase';
import { isKnown, send } from './outbox';

type Notice = Pick<Notification, 'company' | 'title' | 'body' | 'messageId'> & {
  data: Omit<PushMessageData, 'localNotification'>;
};

/** A notice carries the marks of its readers, so one for everybody would grow too large and change too often. */
const MOST_READERS = 25;

/** Tells people in the app and, by a push, on their devices. The key names the cause, and an existing key tells nobody again. */
export async function giveNotice(
  key: string,
  notice: Notice,
  readers: readonly string[],
  isPushed = true,
): Promise<void> {
  const { company, title, body } = notice;
  const data = { ...notice.data, companyPin: company };
  for (let start = 0; start < readers.length; start += MOST_READERS) {
    // Keys hold ids that members chose, and a slash would lead elsewhere.
    const id = (start === 0 ? key : `${key}-${start}`).replaceAll('/', '_');
    // Its readers may have deleted the notice since.
    if (await isKnown(id)) continue;
    const userIds = readers.slice(start, start + MOST_READERS);
    const unreadUsers = Object.fromEntries(userIds.map((uid) => [uid, true]));
    const timestamp = Date.now();
    await createOnce(notices.doc(id), { ...notice, id, data, timestamp, userIds, unreadUsers });
    if (!isPushed) continue;
    const texts = Object.fromEntries(Object.entries(data).map(([name, value]) => [name, String(value)]));
    await send(id, { channel: 'push', kind: data.type ?? '', to: userIds, subject: title, body, data: texts });
  }
}

const notices = collection<Notification>('Notifications');
