import {
  arrayRemove,
  deleteField,
  doc,
  type DocumentReference,
  FieldPath,
  getDocsFromServer,
  type QueryDocumentSnapshot,
  type Transaction,
} from 'firebase/firestore';
import { toPortions } from '@/domain/utils/collections';
import type { Notification } from '@/domain/records/notification';
import { writeDocuments } from '@/services/server/saveDocument';
import { requireConnection } from '@/services/server/saveOnline';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { heldBy, noticesOf, notifications, unreadOf } from '../references';

const MOST_WRITES = 500;

/** At most 500. */
export async function markNotificationsRead(ids: readonly string[], userId: string): Promise<void> {
  await writeDocuments((transaction) => {
    for (const id of ids) markRead(transaction, doc(notifications(), id), userId);
  });
}

export async function markAllNotificationsRead(pin: string, userId: string): Promise<void> {
  await requireConnection();
  const unread = heldBy(userId, await withTimeLimit(getDocsFromServer(unreadOf(pin, userId))));
  await writeInPortions(unread, (transaction, { ref }) => markRead(transaction, ref, userId));
}

/** The server deletes notices that nobody holds any more. */
export async function clearNotification(id: string, userId: string): Promise<void> {
  const reference = doc(notifications(), id);
  await writeDocuments((transaction) =>
    transaction.update(reference, 'userIds', arrayRemove(userId), ...withoutMark(userId)),
  );
}

export async function clearAllNotifications(pin: string, userId: string): Promise<void> {
  await requireConnection();
  const { docs } = await withTimeLimit(getDocsFromServer(noticesOf(pin, userId)));
  await writeInPortions(docs, (transaction, notice) => {
    if (notice.data().userIds.length === 1) transaction.delete(notice.ref);
    else transaction.update(notice.ref, 'userIds', arrayRemove(userId), ...withoutMark(userId));
  });
}

type Notice = QueryDocumentSnapshot<Notification, Notification>;

async function writeInPortions(
  notices: Notice[],
  write: (transaction: Transaction, notice: Notice) => void,
): Promise<void> {
  for (const portion of toPortions(notices, MOST_WRITES)) {
    await writeDocuments((transaction) => portion.forEach((notice) => write(transaction, notice)));
  }
}

function markRead(
  transaction: Transaction,
  reference: DocumentReference<Notification, Notification>,
  userId: string,
): void {
  transaction.update(reference, new FieldPath('unreadUsers', userId), false);
}

/** A mark that stayed would count as unread for ever. */
const withoutMark = (userId: string) => [new FieldPath('unreadUsers', userId), deleteField()] as const;
