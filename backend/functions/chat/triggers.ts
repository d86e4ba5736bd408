import type { DocumentSnapshot } from 'firebase-admin/firestore';
import { TEAM_CHAT_ID } from '@/domain/constants';
import type { Chat, ChatMessage } from '@/domain/records/chat';
import { deleteResults } from '../companies/deletion';
import { deleteFilesIn } from '../companies/files';
import { companyStands } from '../days/dayLists';
import { onDocumentDeleted, onDocumentWritten } from '../shared/events';
import { firestore } from '../shared/firebase';
import { noticeMessage } from '../notices/chat';
import { chatDocument, countReplies, messagesOf, showNewestMessage } from './chatRecords';

export const messageWritten = onDocumentWritten('Chats/{pin}/Chat/{chatId}/Messages/{id}', ({ params, data }) =>
  followMessage(params.pin, params.chatId, messageIn(data?.before), messageIn(data?.after)),
);

export const teamMessageWritten = onDocumentWritten('Bulletin/{pin}/Messages/{id}', ({ params, data }) =>
  followMessage(params.pin, TEAM_CHAT_ID, messageIn(data?.before), messageIn(data?.after)),
);

/** The app deletes the chat alone. One that was begun anew meanwhile keeps its new messages. */
export const chatDeleted = onDocumentDeleted('Chats/{pin}/Chat/{chatId}', async ({ params: { pin, chatId }, data }) => {
  if (!(await companyStands(pin))) return;
  const chat = data?.data() as Chat | undefined;
  const isBack = (await chatDocument(pin, chatId).get()).exists;
  const last = chat?.updatedAt ?? chat?.lastMessage?.createdAt ?? 0;
  const messages = messagesOf(pin, chatId);
  const announcements = firestore.collection(`Announcements/${pin}/Chat/${chatId}/Messages`);
  await deleteResults(isBack ? messages.where('createdAt', '<=', last) : messages, deleteSentFiles);
  await deleteResults(isBack ? announcements.where('createdAt', '<=', last) : announcements, deleteSentFiles);
  if (isBack) return;
  await deleteResults(
    firestore.collection('Notifications').where('company', '==', pin).where('data.chatId', '==', chatId),
  );
  await countReplies(pin, chatId, chat);
});

/** A message may name any file, but only what its sender has uploaded goes with it. */
async function deleteSentFiles(messages: Partial<ChatMessage>[]): Promise<void> {
  for (const message of messages) await deleteFilesIn(message, async (uploader) => uploader === message.senderId);
}

const messageIn = (snapshot: Pick<DocumentSnapshot, 'id' | 'data' | 'exists'> | undefined) =>
  snapshot?.exists ? ({ ...snapshot.data(), id: snapshot.id } as ChatMessage) : undefined;

async function followMessage(
  pin: string,
  chatId: string,
  before: ChatMessage | undefined,
  after: ChatMessage | undefined,
): Promise<void> {
  const isAnnounced = after?.isAnnouncement && !before?.isAnnouncement;
  // Most changes are marks of who has read a message.
  if ((before && after && !isAnnounced) || !(await companyStands(pin))) return;
  const chat = (await chatDocument(pin, chatId).get()).data();
  if (!before || !after) {
    await showNewestMessage(pin, chatId);
    await countReplies(pin, chatId, chat);
  }
  await noticeMessage(pin, chatId, before, after, chat?.users ?? after?.users ?? []);
}
