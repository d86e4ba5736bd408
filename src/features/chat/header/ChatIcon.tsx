import { StyleSheet } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { Avatar } from '@/components/people/Avatar';
import { colors } from '@/components/theme';
import type { Chat } from '@/domain/records/chat';
import { useAppSelector } from '@/store/hooks';
import { isGroupChat, isTaskChat, isTeamChat } from '../chatKinds';
import { selectChatPartner } from '../row/chatTitle';
import { GroupChatAvatar } from '../row/GroupChatAvatar';

const SIZE = 27;

/** What stands for a chat on the dark header. */
export function ChatIcon({ chat }: { chat: Chat }) {
  const partner = useAppSelector((state) => selectChatPartner(state, chat));
  if (isTaskChat(chat)) return <Icon svgId={SvgIds.taskCheck} size={SIZE} tint={colors.highlightFaded} />;
  if (isTeamChat(chat)) return <Icon svgId={SvgIds.teamChat} size={SIZE} tint={colors.highlightFaded} />;
  if (isGroupChat(chat)) return <GroupChatAvatar numberOfUsers={chat.users.length} size={SIZE} style={styles.group} />;
  return <Avatar user={partner} size={SIZE} />;
}

const styles = StyleSheet.create({ group: { backgroundColor: colors.darkGreyUnderlay } });
