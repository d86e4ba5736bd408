import type { Chat, ChatMessage, MessageReactions } from '@/domain/records/chat';
import { generateUid } from '@/domain/utils/ids';
import type { SentMessage } from '@/store/actions/chat';
import { isTeamChat } from './chatKinds';

export type MessageContent = Pick<ChatMessage, 'messageType' | 'messageData' | 'messageMedia'>;

/** Between people. Its id cannot be that of a task, whose chat has the same. */
export const newChat = (users: string[]): Chat => ({ id: `chat-${generateUid()}`, users });

export const createMessage = (chat: Chat, senderId: string, content: MessageContent): ChatMessage => ({
  id: generateUid(),
  chatId: chat.id,
  senderId,
  createdAt: Date.now(),
  ...(!isTeamChat(chat) && { users: chat.users }),
  ...content,
});

/** Without what only this device knows of it. */
export const withoutMarks = ({ pending: _pending, isFailed: _isFailed, ...message }: SentMessage): ChatMessage =>
  message;

/** Newest first. A pending copy wins over the stored one. */
export function mergeMessages(loaded: SentMessage[], pending: readonly SentMessage[] = []): SentMessage[] {
  if (pending.length === 0) return loaded;
  const ids = new Set(pending.map(({ id }) => id));
  return [...pending, ...loaded.filter(({ id }) => !ids.has(id))].sort((a, b) => b.createdAt - a.createdAt);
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
  const { [emoji]: entry = { createdAt: Date.now(), userIds: [] }, ...others } = reactions ?? {};
  const rest = entry.userIds.filter((id) => id !== userId);
  const userIds = isChosen ? [...rest, userId] : rest;
  if (userIds.length > 0) return { ...others, [emoji]: { ...entry, userIds } };
  return Object.keys(others).length > 0 ? others : null;
}

export const unreadBy = (userId: string, messages: readonly ChatMessage[]) =>
  messages.filter(({ senderId, readBy }) => senderId !== userId && !readBy?.includes(userId));
