import { arrayUnion } from 'firebase/firestore';
import { LinkMessageTypes } from '@/domain/constants';
import type { Chat, ChatMessage } from '@/domain/records/chat';
import type { Notification } from '@/domain/records/notification';
import { toPortions } from '@/domain/utils/collections';
import { createQueue } from '@/domain/utils/queue';
import { markNotificationsRead } from '@/features/notifications';
import { writeDocuments } from '@/services/server/saveDocument';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getCompany, getUnreadNotifications } from '@/store/selectors/getters';
import { getAnnouncementRef, getChatRef, getMessageRef } from '../references';

/** An announced message needs two of the 500 writes that go together. */
const PORTION = 250;

/**
 * Lets writes go one after the other, each with all that has come since the last one began. While one is under way the SDK
 * does nothing else, so that on a slow line a write for each message would hold up whatever its reader does.
 */
function createCollector<Item extends { id: string }>() {
  const queue = createQueue();
  const waiting = new Map<string, Map<string, Item>>();
  return (chatPath: string, items: readonly Item[], write: (portion: Item[]) => Promise<void>): Promise<void> => {
    const collected = waiting.get(chatPath) ?? new Map<string, Item>();
    for (const item of items) collected.set(item.id, item);
    waiting.set(chatPath, collected);
    return queue(chatPath, async () => {
      const portions = toPortions([...(waiting.get(chatPath)?.values() ?? [])], PORTION);
      waiting.delete(chatPath);
      await Promise.all(portions.map(write));
    });
  };
}

const collectMessages = createCollector<ChatMessage>();
const collectNotices = createCollector<Notification>();

export function markMessagesRead(chat: Chat, messages: readonly ChatMessage[]): AppThunk<Promise<void>> {
  return async (_dispatch, getState) => {
    const { pin } = getCompany(getState());
    const mark = { readBy: arrayUnion(getActiveUser(getState()).id) };
    await collectMessages(getChatRef(pin, chat.id).path, messages, (portion) =>
      writeDocuments((transaction) => {
        for (const { id, isAnnouncement } of portion) {
          transaction.update(getMessageRef(pin, chat.id, id), mark);
          if (isAnnouncement) transaction.update(getAnnouncementRef(pin, chat.id, id), mark);
        }
      }),
    );
  };
}

export const clearUnreadChats = (chatId: string) => clearUnread(LinkMessageTypes.chatMessageReceived, chatId);

export const clearUnreadAnnouncement = (chatId: string) => clearUnread(LinkMessageTypes.announcementAdded, chatId);

/** Notices whose mark is on its way, or has arrived and may not be heard of yet. One that failed is tried again. */
const marked = new Set<string>();
const REST = 5000;

function clearUnread(type: LinkMessageTypes, chatId: string): AppThunk<Promise<void>> {
  return async (_dispatch, getState) => {
    const userId = getActiveUser(getState()).id ?? '';
    const { pin } = getCompany(getState());
    const notices = getUnreadNotifications(getState()).filter(
      ({ id, data }) => data?.type === type && data.chatId === chatId && !marked.has(id),
    );
    const forget = () => notices.forEach(({ id }) => marked.delete(id));
    for (const { id } of notices) marked.add(id);
    await collectNotices(getChatRef(pin, chatId).path, notices, (portion) =>
      markNotificationsRead(
        portion.map(({ id }) => id),
        userId,
      ),
    ).catch((error) => {
      forget();
      throw error;
    });
    setTimeout(forget, REST);
  };
}
