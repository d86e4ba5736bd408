import { memo, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useOverlappingWrites } from '@/components/dialogs/useWrite';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import {
  AppTheme,
  CHAT_HEADERHEIGHT,
  colors,
  fontWeightStyle,
  HORIZONTAL_PADDING,
  iconSize,
  spacing,
} from '@/components/theme';
import { TEAM_CHAT_ID } from '@/domain/constants';
import type { Chat } from '@/domain/records/chat';
import { t } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getChatMessagingUsers, sortedActiveEmployees, teamChatUnread } from '@/store/selectors';
import { deleteChat } from '../operations/chats';
import { UneadChatBubble } from '../row/UneadChatBubble';
import { ChatHistoryList } from './ChatHistoryList';
import { searchChats } from './search';
import { SearchField } from './SearchField';

export interface ChatListColumnProps {
  /** Id of the chat in the conversation pane. */
  selectedChat: string;
  onTeamChat: () => void;
  onPickUsers: () => void;
  onPress: (chat: Chat) => void;
  onChangeChatName: (chat: Chat) => void;
  onRefresh: () => void;
}

/** The team chat, the way to a new chat, and the user's own chats under a search field. */
export const ChatListColumn = memo(function ChatListColumn({ onTeamChat, onPickUsers, ...list }: ChatListColumnProps) {
  const dispatch = useAppDispatch();
  const write = useOverlappingWrites();
  const chats = useAppSelector((state) => state.chatMessaging.chatHistoryData);
  const loading = useAppSelector((state) => state.chatMessaging.chatHistoryLoading && state.network.connected);
  const users = useAppSelector(getChatMessagingUsers);
  const hasEmployees = useAppSelector((state) => sortedActiveEmployees(state).length > 0);
  const [query, setQuery] = useState('');
  const found = useMemo(() => searchChats(chats, users, query), [chats, users, query]);
  return (
    <View style={AppTheme.flex}>
      <TeamChatRow selected={list.selectedChat === TEAM_CHAT_ID} onPress={onTeamChat} />
      <RowSurface onPress={onPickUsers} style={styles.row}>
        <Text style={[AppTheme.subtitle, AppTheme.flex]}>{t('chatMessaging:direct_messages')}</Text>
        <Icon svgId={SvgIds.addChat} size={iconSize('md')} tint={colors.highlight} />
      </RowSurface>
      <SearchField
        value={query}
        placeholder={t('chatMessaging:find_a_conversation')}
        onChangeText={setQuery}
        style={styles.search}
      />
      <ChatHistoryList
        {...list}
        chats={found}
        loading={loading}
        hasEmployees={hasEmployees}
        onDeleteChat={(chat) =>
          void write(() => dispatch(deleteChat(chat)), { failure: { toast: t('common:network_error_toast') } })
        }
      />
    </View>
  );
});

function TeamChatRow({ selected, onPress }: { selected: boolean; onPress: () => void }) {
  const isUnread = useAppSelector(teamChatUnread);
  return (
    <RowSurface
      aria-current={selected}
      {...(selected && { hoverStyle: null })}
      onPress={onPress}
      style={[styles.row, AppTheme.borderLightBottom, selected && styles.selected]}
    >
      <Icon svgId={SvgIds.teamChat} size={30} tint={colors.highlight} />
      <Text style={[selected ? AppTheme.subtitle : styles.title, AppTheme.flex]}>{t('chatMessaging:team_chat')}</Text>
      {isUnread && <UneadChatBubble />}
    </RowSurface>
  );
}

const styles = StyleSheet.create({
  row: { ...AppTheme.row, gap: spacing('md'), height: CHAT_HEADERHEIGHT, paddingHorizontal: HORIZONTAL_PADDING },
  selected: { backgroundColor: colors.lightGrey },
  title: fontWeightStyle('medium'),
  search: { marginHorizontal: HORIZONTAL_PADDING, marginBottom: spacing('sm') },
});
