import { arrayUnion } from 'firebase/firestore';
import { LinkMessageTypes } from '@/domain/constants';
import type { Chat, ChatMessage } from '@/domain/records/chat';
import { toPortions } from '@/domain/utils/collections';
import { markNotificationsRead } from '@/features/notifications';
import { writeDocuments } from '@/services/server/saveDocument';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getCompany, getUnreadNotifications } from '@/store/selectors/getters';
import { getAnnouncementRef, getMessageRef } from '../references';

/** An announced message needs two of the 500 writes that go together. */
const PORTION = 250;

export function markMessagesRead(chat: Chat, messages: readonly ChatMessage[]): AppThunk<Promise<void>> {
  return async (_dispatch, getState) => {
    const { pin } = getCompany(getState());
    const mark = { readBy: arrayUnion(getActiveUser(getState()).id) };
    const writes = toPortions(messages, PORTION).map((portion) =>
      writeDocuments((transaction) => {
        for (const { id, isAnnouncement } of portion) {
          transaction.update(getMessageRef(pin, chat.id, id), mark);
          if (isAnnouncement) transaction.update(getAnnouncementRef(pin, chat.id, id), mark);
        }
      }),
    );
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
    const writes = toPortions(ids, PORTION).map((portion) => markNotificationsRead(portion, userId));
    await Promise.all(writes).finally(() => setTimeout(() => ids.forEach((id) => tried.delete(id)), REST));
  };
}
