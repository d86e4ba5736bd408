import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { AppTheme, colors, HORIZONTAL_PADDING, iconSize, spacing } from '@/components/theme';
import { surface } from '@/components/theme/surface';
import type { Chat } from '@/domain/records/chat';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import type { RootState } from '@/store/rootReducer';
import { getActiveChatData, selectUnreadAnnouncements, selectUnreadChats } from '@/store/selectors';
import { ChatItem } from '../row/ChatItem';
import { selectChatTitle } from '../row/chatTitle';
import { UneadChatBubble } from '../row/UneadChatBubble';

interface ChatItemWrapperProps {
  chat: Chat;
  selected: boolean;
  onPress: (chat: Chat) => void;
  onOptions: (chat: Chat) => void;
}

/** A row of the chat list. It reads its own unread mark, so that a notice renders one row. */
export const ChatItemWrapper = memo(function ChatItemWrapper(props: ChatItemWrapperProps) {
  const { chat, selected, onPress, onOptions } = props;
  const isUnread = useAppSelector((state) => hasUnread(state, chat.id));
  const title = useAppSelector((state) => selectChatTitle(state, chat));
  return (
    <View>
      <RowSurface
        aria-current={selected}
        {...(selected && { hoverStyle: null })}
        onPress={() => onPress(chat)}
        onLongPress={() => onOptions(chat)}
        style={[styles.row, selected && styles.selected]}
      >
        <ChatItem chat={chat} selected={selected} style={AppTheme.flex} />
        {isUnread && <UneadChatBubble />}
      </RowSurface>
      <QuietSurface
        {...surface({ focus: 'inside' })}
        accessibilityLabel={`${t('common:more')}: ${title}`}
        onPress={() => onOptions(chat)}
        style={styles.options}
      >
        <Icon svgId={SvgIds.verticalDots} size={iconSize('sm')} tint={colors.empty} />
      </QuietSurface>
    </View>
  );
});

/** Announcements stay unread while their chat is open, until their list is. */
const hasUnread = (state: RootState, chatId: string) =>
  chatId in selectUnreadAnnouncements(state) ||
  (getActiveChatData(state)?.id !== chatId && chatId in selectUnreadChats(state));

const ROW_HEIGHT = 52;

const styles = StyleSheet.create({
  row: {
    ...AppTheme.row,
    gap: spacing('sm'),
    minHeight: ROW_HEIGHT,
    paddingStart: HORIZONTAL_PADDING,
    paddingEnd: ROW_HEIGHT + spacing('xs'),
  },
  selected: { backgroundColor: colors.lightGrey },
  options: { ...AppTheme.alignCenter, position: 'absolute', top: 0, bottom: 0, end: 0, width: ROW_HEIGHT },
});
