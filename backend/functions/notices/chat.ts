import { LinkMessageTypes, TEAM_CHAT_ID } from '@/domain/constants';
import type { ChatMessage, MessageType } from '@/domain/records/chat';
import { giveNotice } from '../outgoing/notices';
import { membersAmong, nameOf, shorten } from './readers';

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
  const readers = await membersAmong(pin, chatId === TEAM_CHAT_ID ? null : users, actor);
  if (readers.length === 0) return;
  const name = await nameOf(pin, actor ?? after.senderId);
  const notice = {
    company: pin,
    title: isNew ? name : `Announcement by ${name}`,
    body: shorten(after.messageData || (MEDIA[after.messageType] ?? 'Message')),
    data: { type: isNew ? LinkMessageTypes.chatMessageReceived : LinkMessageTypes.announcementAdded, chatId },
  };
  await giveNotice(isNew ? `chat-${after.id}` : `ann-${after.id}-${announced}`, notice, readers);
}
