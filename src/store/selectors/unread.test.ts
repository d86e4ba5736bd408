import type { Notification } from '@/domain/records/notification';
import { initial } from './seenBy';
import {
  selectUnreadAnnouncementsCount,
  selectUnreadChats,
  selectUnreadChatsCount,
  selectUnreadNotificationsCount,
  teamChatUnread,
} from './unread';

const notice = (type: Notification['data']['type'], chatId?: string): Notification => ({
  id: `${type}${chatId}`,
  title: '',
  body: '',
  timestamp: 1,
  data: { type, chatId },
  company: 'c',
  userIds: [],
});
const messages = [notice('chat_message_received', 'a'), notice('chat_message_received', 'a')];
const inTeam = notice('chat_message_received', 'team_chat');
const announced = notice('announcement_added', 'team_chat');

test.each([
  ['nothing', [], null, { all: 0, chats: {}, messages: 0, announcements: 0, team: false }],
  ['the open chat', messages, 'a', { all: 2, chats: { a: 2 }, messages: 0, announcements: 0, team: false }],
  [
    'the team',
    [inTeam, notice('pay_day')],
    'a',
    { all: 2, chats: { team_chat: 1 }, messages: 1, announcements: 0, team: true },
  ],
  [
    'the open team chat',
    [inTeam],
    'team_chat',
    { all: 1, chats: { team_chat: 1 }, messages: 0, announcements: 0, team: false },
  ],
  ['an announcement in it', [announced], 'team_chat', { all: 1, chats: {}, messages: 0, announcements: 1, team: true }],
])('unread: %s', (_, unread, openChat, counts) => {
  const activeChatData = openChat ? { id: openChat, users: [] } : null;
  const state = {
    ...initial,
    notifications: { ...initial.notifications, unread },
    chatMessaging: { ...initial.chatMessaging, activeChatData },
  };
  expect({
    all: selectUnreadNotificationsCount(state),
    chats: selectUnreadChats(state),
    messages: selectUnreadChatsCount(state),
    announcements: selectUnreadAnnouncementsCount(state),
    team: teamChatUnread(state),
  }).toEqual(counts);
});
