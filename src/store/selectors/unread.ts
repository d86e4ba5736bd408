import { createSelector } from 'reselect';
import { LinkMessageTypes, TEAM_CHAT_ID } from '@/domain/constants';
import type { Notification } from '@/domain/records/notification';
import type { RootState } from '../rootReducer';
import { getActiveChatData, getUnreadNotifications } from './getters';

/** Every kind of notice. */
export function selectUnreadNotificationsCount(state: RootState): number {
  return getUnreadNotifications(state).length;
}

/** Messages by chat, the open one included; a chat without any has no entry. */
export const selectUnreadChats = createSelector([getUnreadNotifications], (unread) =>
  countByChat(unread, LinkMessageTypes.chatMessageReceived),
);

/** Those of the open chat are being read. */
export const selectUnreadChatsCount = createSelector(
  [getUnreadNotifications, (state: RootState) => getActiveChatData(state)?.id],
  (unread, openChat) =>
    ofType(unread, LinkMessageTypes.chatMessageReceived).filter(({ data }) => !openChat || data.chatId !== openChat)
      .length,
);

export const selectUnreadAnnouncements = createSelector([getUnreadNotifications], (unread) =>
  countByChat(unread, LinkMessageTypes.announcementAdded),
);

export const selectUnreadAnnouncementsCount = createSelector([selectUnreadAnnouncements], (counts) =>
  Object.values(counts).reduce((sum, count) => sum + count, 0),
);

export function teamChatUnread(state: RootState): boolean {
  const isOpen = getActiveChatData(state)?.id === TEAM_CHAT_ID;
  return TEAM_CHAT_ID in selectUnreadAnnouncements(state) || (!isOpen && TEAM_CHAT_ID in selectUnreadChats(state));
}

function countByChat(unread: Notification[], type: LinkMessageTypes): Record<string, number> {
  const counts: Record<string, number> = {};
  for (const { data } of ofType(unread, type)) {
    if (data.chatId) counts[data.chatId] = (counts[data.chatId] ?? 0) + 1;
  }
  return counts;
}

/** Older notices may lack the push data. */
function ofType(unread: Notification[], type: LinkMessageTypes): Notification[] {
  return unread.filter(({ data }) => data?.type === type);
}
