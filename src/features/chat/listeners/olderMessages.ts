import { documentId, getDocs, limit, orderBy, query, startAfter } from 'firebase/firestore/lite';
import type { ChatMessage } from '@/domain/records/chat';
import { directCollectionOf } from '@/services/firebase/directFirestore';
import { getMessageListRef } from '../references';

/** The messages before one, newest first, read once and past the device's cache. */
export async function readOlderMessages(pin: string, chatId: string, oldest: ChatMessage, count: number) {
  const messages = directCollectionOf<ChatMessage>(getMessageListRef(pin, chatId).path);
  const order = [orderBy('createdAt', 'desc'), orderBy(documentId(), 'desc')];
  const { docs } = await getDocs(query(messages, ...order, startAfter(oldest.createdAt, oldest.id), limit(count)));
  return docs.map((older) => older.data());
}
