import type { Chat } from '@/domain/records/chat';
import { isTaskChat } from '../chatKinds';

export interface ChatUser {
  id: string;
  name: string;
}

export function searchUsers(users: readonly ChatUser[], query: string): readonly ChatUser[] {
  return query ? users.filter(({ name }) => name?.toLowerCase().includes(query.toLowerCase())) : users;
}

/** A named chat is found by its name as it is written, any other by its members. */
export function searchChats(chats: Chat[], users: readonly ChatUser[], query: string): Chat[] {
  if (!query) return chats;
  const found = new Set(searchUsers(users, query).map(({ id }) => id));
  return chats.filter((chat) => (chat.name ? chat.name.includes(query) : chat.users.some((id) => found.has(id))));
}

/** Never the chat of a task, which the whole company can read. */
export const findDirectChat = (chats: readonly Chat[], userId: string) =>
  chats.find((chat) => !isTaskChat(chat) && chat.users.length === 2 && chat.users.includes(userId));
