import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { Avatar } from '@/components/people/Avatar';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import type { Chat } from '@/domain/records/chat';
import { useAppSelector } from '@/store/hooks';
import { isGroupChat, isTaskChat } from '../chatKinds';
import { selectChatPartner, selectChatTitle } from './chatTitle';
import { GroupChatAvatar } from './GroupChatAvatar';

interface ChatItemProps {
  chat: Chat;
  selected?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** The picture and the title of a chat. */
export function ChatItem({ chat, selected = false, style }: ChatItemProps) {
  const title = useAppSelector((state) => selectChatTitle(state, chat));
  return (
    <View style={[styles.row, style]}>
      <View style={styles.picture}>
        <Picture chat={chat} />
      </View>
      <Text numberOfLines={1} style={[selected && AppTheme.subtitle, AppTheme.flex]}>
        {title}
      </Text>
    </View>
  );
}

function Picture({ chat }: { chat: Chat }) {
  const partner = useAppSelector((state) => selectChatPartner(state, chat));
  if (isTaskChat(chat)) return <Icon svgId={SvgIds.taskCheck} size={TASK_ICON_SIZE} tint={colors.empty} />;
  if (isGroupChat(chat)) return <GroupChatAvatar numberOfUsers={chat.users.length} />;
  return <Avatar user={partner} size={28} />;
}

const TASK_ICON_SIZE = 31;

const styles = StyleSheet.create({
  row: { ...AppTheme.row, gap: spacing('md') },
  picture: { width: TASK_ICON_SIZE, alignItems: 'center' },
});
