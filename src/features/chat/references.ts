import { doc } from 'firebase/firestore';
import { TEAM_CHAT_ID } from '@/domain/constants';
import type { Chat, ChatMessage } from '@/domain/records/chat';
import { collectionOf, documentOf } from '@/services/firebase/firestore';

export const getChatListRef = (pin: string) => collectionOf<Chat>(`Chats/${pin}/Chat`);

const getTeamChatRef = (pin: string) => documentOf<Chat>(`Bulletin/${pin}`);

/** The team chat lies apart from the others; this and the references below find it by its id. */
export const getChatRef = (pin: string, chatId: string) =>
  chatId === TEAM_CHAT_ID ? getTeamChatRef(pin) : doc(getChatListRef(pin), chatId);

export const getMessageListRef = (pin: string, chatId: string) =>
  collectionOf<ChatMessage>(`${getChatRef(pin, chatId).path}/Messages`);

export const getMessageRef = (pin: string, chatId: string, messageId: string) =>
  doc(getMessageListRef(pin, chatId), messageId);

export const getAnnouncementListRef = (pin: string, chatId: string) =>
  collectionOf<ChatMessage>(`Announcements/${pin}/Chat/${chatId}/Messages`);

export const getAnnouncementRef = (pin: string, chatId: string, messageId: string) =>
  doc(getAnnouncementListRef(pin, chatId), messageId);
