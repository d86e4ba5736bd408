import { increment, type Transaction } from 'firebase/firestore';
import type { Chat, ChatMessage } from '@/domain/records/chat';
import { removeDuplicates } from '@/domain/utils/collections';
import { isTaskChat, isTeamChat } from '../chatKinds';
import { getAnnouncementRef, getChatRef, getMessageRef } from '../references';
import { isRefusal, transact } from '@/services/server/transact';

// Each write starts from what is stored, so that a second try changes nothing and nobody else's change is undone.

export interface Written {
  /** Both as they are stored now. */
  chat: Chat;
  message: ChatMessage;
  /** False when the server had it that way already. */
  hasChanged: boolean;
}

/** Stores a message together with its chat. */
export const storeMessage = (pin: string, message: ChatMessage, held: Chat): Promise<Written> =>
  transact(async (transaction) => {
    const [storedMessage, stored] = await readBoth(transaction, pin, message);
    if (storedMessage) return { chat: stored ?? held, message: storedMessage, hasChanged: false };
    const chat = withMessage(stored, held, message);
    transaction.set(getMessageRef(pin, chat.id, message.id), message);
    transaction.set(getChatRef(pin, chat.id), chat);
    return { chat, message, hasChanged: true };
  });

/**
 * The first try of a message reads nothing, which saves a round trip and cannot be overtaken. Answers with nothing where the
 * chat may be new, gone or without the sender.
 */
export async function appendMessage(pin: string, message: ChatMessage, held: Chat): Promise<Written | undefined> {
  const isKnown = isTeamChat(held) || (held.lastMessage && !isTaskChat(held));
  if (!isKnown) return undefined;
  const chat = withMessage(held, held, message);
  const counts = !isTeamChat(held) && { updatedAt: chat.updatedAt, messageCount: increment(1) };
  try {
    await transact(async (transaction) => {
      transaction.set(getMessageRef(pin, chat.id, message.id), message);
      transaction.update(getChatRef(pin, chat.id), { lastMessage: chat.lastMessage, ...counts });
    });
    return { chat, message, hasChanged: true };
  } catch (error) {
    if (isRefusal(error)) return undefined;
    throw error;
  }
}

/** Deletes a message together with its announcement. */
export const removeMessage = (pin: string, message: ChatMessage, held: Chat): Promise<Omit<Written, 'message'>> =>
  transact(async (transaction) => {
    const [storedMessage, stored] = await readBoth(transaction, pin, message);
    if (!storedMessage) return { chat: stored ?? held, hasChanged: false };
    transaction.delete(getMessageRef(pin, held.id, message.id));
    if (storedMessage.isAnnouncement) transaction.delete(getAnnouncementRef(pin, held.id, message.id));
    // Only members may write to a chat, and the team chat has none.
    if (!stored?.users.includes(message.senderId)) return { chat: stored ?? held, hasChanged: true };
    const messageCount = Math.max(0, (stored.messageCount ?? 0) - 1);
    transaction.update(getChatRef(pin, held.id), { messageCount });
    return { chat: { ...stored, messageCount }, hasChanged: true };
  });

/** Changes a stored message. Its announcement is a copy that comes, changes and goes with it. */
export const changeMessage = (
  pin: string,
  { id, chatId }: ChatMessage,
  change: (stored: ChatMessage) => ChatMessage,
): Promise<ChatMessage> =>
  transact(async (transaction) => {
    const stored = (await transaction.get(getMessageRef(pin, chatId, id))).data();
    if (!stored) throw new Error('record-deleted');
    const changed = change(stored);
    transaction.set(getMessageRef(pin, chatId, id), changed);
    if (changed.isAnnouncement) transaction.set(getAnnouncementRef(pin, chatId, id), changed);
    else if (stored.isAnnouncement) transaction.delete(getAnnouncementRef(pin, chatId, id));
    return changed;
  });

export const changeText = (pin: string, message: ChatMessage) =>
  changeMessage(pin, message, (stored) => ({ ...stored, messageData: message.messageData ?? '', isEdited: true }));

async function readBoth(transaction: Transaction, pin: string, { id, chatId }: ChatMessage) {
  const [message, chat] = await Promise.all([
    transaction.get(getMessageRef(pin, chatId, id)),
    transaction.get(getChatRef(pin, chatId)),
  ]);
  return [message.data(), chat.data()] as const;
}

/** A stored chat gains only the sender: the members that this device holds may have been removed since. */
function withMessage(stored: Chat | undefined, held: Chat, message: ChatMessage): Chat {
  const { messageType, messageData = null, createdAt, senderId } = message;
  const chat = stored ?? { ...held, lastMessage: null, messageCount: 0 };
  const users = removeDuplicates([...chat.users, senderId]);
  // The rules let somebody join only with a message of their own on top.
  const isJoining = !isTeamChat(held) && !chat.users.includes(senderId);
  const newer = !isJoining && chat.lastMessage && chat.lastMessage.createdAt > createdAt ? chat.lastMessage : undefined;
  const lastMessage = newer ?? { messageType, messageData, createdAt, senderId };
  if (isTeamChat(held)) return { ...stored, id: held.id, users: [], lastMessage };
  return {
    ...chat,
    users,
    lastMessage,
    messageCount: (chat.messageCount ?? 0) + 1,
    createdAt: stored?.createdAt ?? createdAt,
    updatedAt: Math.max(stored?.updatedAt ?? 0, createdAt),
  };
}
