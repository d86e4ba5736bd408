import { FieldPath, FieldValue, type QueryDocumentSnapshot } from 'firebase-admin/firestore';
import { LinkMessageTypes, TEAM_CHAT_ID } from '@/domain/constants';
import type { ChatMessage, MessageType } from '@/domain/records/chat';
import { arrayDiff } from '@/domain/utils/collections';
import { giveNotice } from '../outgoing/notices';
import { firestore, isFailure } from '../shared/firebase';
import { membersAmong, nameOf } from './readers';
import { shorten } from './shorten';

const MEDIA: Partial<Record<MessageType, string>> = { image: 'Photo', video: 'Video', audio: 'Voice message' };

/** Tells the chat's members of a new message, and of one that was announced. */
export async function noticeMessage(
  pin: string,
  chatId: string,
  before: ChatMessage | undefined,
  after: ChatMessage | undefined,
  users: readonly string[],
): Promise<void> {
  if (!after) return;
  const announced = after.isAnnouncement ? after.announcementCreated : undefined;
  const isNew = !before;
  if (!isNew && (!announced || announced === before.announcementCreated)) return;

  const actor = isNew ? after.senderId : after.createdBy;
  const members = await membersAmong(pin, chatId === TEAM_CHAT_ID ? null : users, actor);
  // Messages that the server itself puts in may have been read already.
  const readers = members.filter((uid) => !(isNew && after.readBy?.includes(uid)));
  if (readers.length === 0) return;
  const name = await nameOf(pin, actor ?? after.senderId);
  const notice = {
    company: pin,
    title: isNew ? name : `Announcement by ${name}`,
    body: bodyOf(after),
    messageId: after.id,
    data: { type: isNew ? LinkMessageTypes.chatMessageReceived : LinkMessageTypes.announcementAdded, chatId },
  };
  await giveNotice(isNew ? `chat-${after.id}` : `ann-${after.id}-${announced}`, notice, readers);
}

export const noticesOfChat = (pin: string, chatId: string) =>
  firestore.collection('Notifications').where('company', '==', pin).where('data.chatId', '==', chatId);

/**
 * The notices of a message say what it says now, but not to those who have left the company, and go with it. That of an
 * announcement goes when it is taken back.
 */
export async function correctNotices(
  pin: string,
  chatId: string,
  id: string,
  stored: ChatMessage | undefined,
): Promise<void> {
  const { docs } = await noticesOfChat(pin, chatId).where('messageId', '==', id).get();
  await Promise.all(
    docs.map(async (notice) => {
      const isOver = !stored?.isAnnouncement && notice.get('data.type') === LinkMessageTypes.announcementAdded;
      if (!stored || isOver) return notice.ref.delete();
      const readers: string[] = notice.get('userIds');
      await takeFrom(notice, arrayDiff(readers, await membersAmong(pin, readers, undefined)));
      return notice.ref.update({ body: bodyOf(stored) }).catch(unlessGone);
    }),
  );
}

/** Takes the notices of a chat away from people. */
export async function withdrawNotices(pin: string, chatId: string, people: readonly string[]): Promise<void> {
  if (people.length === 0) return;
  for (const notice of (await noticesOfChat(pin, chatId).get()).docs) await takeFrom(notice, people);
}

async function takeFrom(notice: QueryDocumentSnapshot, people: readonly string[]): Promise<void> {
  const readers: string[] = notice.get('userIds');
  const removed = readers.filter((uid) => people.includes(uid));
  if (removed.length === 0) return;
  const marks = removed.flatMap((uid) => [new FieldPath('unreadUsers', uid), FieldValue.delete()]);
  await notice.ref.update('userIds', FieldValue.arrayRemove(...removed), ...marks).catch(unlessGone);
}

const bodyOf = ({ messageData, messageType }: ChatMessage) => shorten(messageData || (MEDIA[messageType] ?? 'Message'));

const NOT_FOUND = 5;

/** Its last reader may have deleted a notice meanwhile. */
function unlessGone(error: unknown): void {
  if (!isFailure(error, NOT_FOUND)) throw error;
}
