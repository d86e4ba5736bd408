import type { Chat, ChatMessage, MessageReactions } from '@/domain/records/chat';
import { generateUid } from '@/domain/utils/ids';
import { serverTime } from '@/services/firebase/serverTime';
import type { SentMessage } from '@/store/actions/chat';
import { isTeamChat } from './chatKinds';

export type MessageContent = Pick<ChatMessage, 'messageType' | 'messageData' | 'messageMedia'>;

/** Between people. Its id cannot be that of a task, whose chat has the same. */
export const newChat = (users: string[]): Chat => ({ id: `chat-${generateUid()}`, users });

export const createMessage = (chat: Chat, senderId: string, content: MessageContent): ChatMessage => ({
  id: generateUid(),
  chatId: chat.id,
  senderId,
  createdAt: serverTime(),
  ...(!isTeamChat(chat) && { users: chat.users }),
  ...content,
});

/** Without what only this device knows of it. */
export const withoutMarks = ({ pending: _pending, isFailed: _isFailed, ...message }: SentMessage): ChatMessage =>
  message;

/** Newest first. What waits stands at the end until the server gives it its time, whenever it was written. */
export function mergeMessages(loaded: SentMessage[], pending: readonly SentMessage[] = []): SentMessage[] {
  if (pending.length === 0) return loaded;
  const stored = new Set(loaded.map(({ id }) => id));
  const copies = new Map(pending.map((message) => [message.id, message]));
  return [
    ...pending.filter(({ id }) => !stored.has(id)),
    ...loaded.map((message) => copies.get(message.id) ?? message),
  ];
}

export const hasReacted = ({ reactions }: ChatMessage, emoji: string, userId: string) =>
  reactions?.[emoji]?.userIds.includes(userId) ?? false;

/** An emoji that nobody has chosen leaves, and no emoji at all is null. */
export function withReaction(
  reactions: MessageReactions | null | undefined,
  emoji: string,
  userId: string,
  isChosen: boolean,
): MessageReactions | null {
  const { [emoji]: entry = { createdAt: serverTime(), userIds: [] }, ...others } = reactions ?? {};
  const rest = entry.userIds.filter((id) => id !== userId);
  const userIds = isChosen ? [...rest, userId] : rest;
  if (userIds.length > 0) return { ...others, [emoji]: { ...entry, userIds } };
  return Object.keys(others).length > 0 ? others : null;
}

export const unreadBy = (userId: string, messages: readonly ChatMessage[]) =>
  messages.filter(({ senderId, readBy }) => senderId !== userId && !readBy?.includes(userId));
