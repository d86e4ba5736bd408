import { arrayUnion, writeBatch } from 'firebase/firestore';
import { LinkMessageTypes } from '@/domain/constants';
import type { Chat, ChatMessage } from '@/domain/records/chat';
import { toPortions } from '@/domain/utils/collections';
import { markNotificationRead } from '@/features/notifications';
import { firestore } from '@/services/firebase/firestore';
import { saveOnline } from '@/services/server/saveOnline';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getCompany, getUnreadNotifications } from '@/store/selectors/getters';
import { getAnnouncementRef, getMessageRef } from '../references';

/** A batch takes 500 writes, and an announced message needs two. */
const PORTION = 250;

export function markMessagesRead(chat: Chat, messages: readonly ChatMessage[]): AppThunk<Promise<void>> {
  return async (_dispatch, getState) => {
    const { pin } = getCompany(getState());
    const mark = { readBy: arrayUnion(getActiveUser(getState()).id) };
    const writes = toPortions(messages, PORTION).map((portion) => {
      const batch = writeBatch(firestore());
      for (const { id, isAnnouncement } of portion) {
        batch.update(getMessageRef(pin, chat.id, id), mark);
        if (isAnnouncement) batch.update(getAnnouncementRef(pin, chat.id, id), mark);
      }
      return saveOnline(() => batch.commit());
    });
    await Promise.all(writes);
  };
}

export const clearUnreadChats = (chatId: string) => clearUnread(LinkMessageTypes.chatMessageReceived, chatId);

export const clearUnreadAnnouncement = (chatId: string) => clearUnread(LinkMessageTypes.announcementAdded, chatId);

/** Notices on which a mark was tried lately. One that is refused comes back as unread, and must not be tried without end. */
const tried = new Set<string>();
const REST = 5000;

function clearUnread(type: LinkMessageTypes, chatId: string): AppThunk<Promise<void>> {
  return async (_dispatch, getState) => {
    const userId = getActiveUser(getState()).id ?? '';
    const ids = getUnreadNotifications(getState())
      .filter(({ id, data }) => data?.type === type && data.chatId === chatId && !tried.has(id))
      .map(({ id }) => id);
    for (const id of ids) tried.add(id);
    const writes = toPortions(ids, PORTION).map(async (portion) => {
      const batch = writeBatch(firestore());
      await Promise.all(portion.map((id) => markNotificationRead(id, userId, batch)));
      await saveOnline(() => batch.commit());
    });
    await Promise.all(writes).finally(() => setTimeout(() => ids.forEach((id) => tried.delete(id)), REST));
  };
}
