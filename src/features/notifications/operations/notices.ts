import {
  arrayRemove,
  deleteField,
  doc,
  type DocumentReference,
  FieldPath,
  getDocsFromServer,
  type QueryDocumentSnapshot,
  updateDoc,
  type WriteBatch,
  writeBatch,
} from 'firebase/firestore';
import { toPortions } from '@/domain/utils/collections';
import type { Notification } from '@/domain/records/notification';
import { firestore } from '@/services/firebase/firestore';
import { requireConnection, saveOnline } from '@/services/server/saveOnline';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { heldBy, noticesOf, notifications, unreadOf } from '../references';

/** A batch takes so many writes. */
const MOST_WRITES = 500;

/** With a batch, the caller commits. */
export async function markNotificationRead(id: string, userId: string, batch?: WriteBatch): Promise<void> {
  const reference = doc(notifications(), id);
  if (batch) markRead(batch, reference, userId);
  else await saveOnline(() => updateDoc(reference, new FieldPath('unreadUsers', userId), false));
}

export async function markAllNotificationsRead(pin: string, userId: string): Promise<void> {
  await requireConnection();
  const unread = heldBy(userId, await withTimeLimit(getDocsFromServer(unreadOf(pin, userId))));
  await writeInPortions(unread, (batch, { ref }) => markRead(batch, ref, userId));
}

/** The server deletes notices that nobody holds any more. */
export async function clearNotification(id: string, userId: string): Promise<void> {
  const reference = doc(notifications(), id);
  await saveOnline(() => updateDoc(reference, 'userIds', arrayRemove(userId), ...withoutMark(userId)));
}

export async function clearAllNotifications(pin: string, userId: string): Promise<void> {
  await requireConnection();
  const { docs } = await withTimeLimit(getDocsFromServer(noticesOf(pin, userId)));
  await writeInPortions(docs, (batch, notice) => {
    if (notice.data().userIds.length === 1) batch.delete(notice.ref);
    else batch.update(notice.ref, 'userIds', arrayRemove(userId), ...withoutMark(userId));
  });
}

type Notice = QueryDocumentSnapshot<Notification, Notification>;

async function writeInPortions(notices: Notice[], write: (batch: WriteBatch, notice: Notice) => void): Promise<void> {
  for (const portion of toPortions(notices, MOST_WRITES)) {
    const batch = writeBatch(firestore());
    for (const notice of portion) write(batch, notice);
    await saveOnline(() => batch.commit());
  }
}

function markRead(batch: WriteBatch, reference: DocumentReference<Notification, Notification>, userId: string): void {
  batch.update(reference, new FieldPath('unreadUsers', userId), false);
}

/** A mark that stayed would count as unread for ever. */
const withoutMark = (userId: string) => [new FieldPath('unreadUsers', userId), deleteField()] as const;
