import { useCallback } from 'react';
import type { DerivedValue } from 'react-native-reanimated';
import type { Chat } from '@/domain/records/chat';
import { getChatMembersName } from '@/domain/utils/format';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import type { RootState } from '@/store/rootReducer';
import { getActiveUser, makeUserCache, selectUnreadAnnouncements } from '@/store/selectors';
import { isGroupChat, isTeamChat } from '../../chatKinds';
import { ChatIcon } from '../../header/ChatIcon';
import { HeaderTitle } from '../../header/HeaderTitle';

interface ConversationHeaderProps {
  chat: Chat | null;
  transition?: DerivedValue<number>;
  fullScreen?: boolean;
  onPress: () => void;
  onUsersPress: () => void;
  onAnnouncementPress: () => void;
}

export function ConversationHeader({ chat, ...header }: ConversationHeaderProps) {
  const title = useAppSelector((state) => (chat ? selectTitle(state, chat) : ''));
  const isUnread = useAppSelector((state) => chat !== null && chat.id in selectUnreadAnnouncements(state));
  const renderChatIcon = useCallback(() => chat && <ChatIcon chat={chat} />, [chat]);
  return (
    <HeaderTitle
      {...header}
      title={title}
      // A group that has shrunk to two keeps its name, and can take people in again.
      isGroup={isGroupChat(chat) || Boolean(chat?.name)}
      hasUnreadAnnouncements={isUnread}
      renderChatIcon={renderChatIcon}
    />
  );
}

function selectTitle(state: RootState, chat: Chat): string {
  if (chat.name) return chat.name;
  if (isTeamChat(chat)) return t('chatMessaging:team_chat');
  return getChatMembersName(chat.users, makeUserCache(state), getActiveUser(state));
}
