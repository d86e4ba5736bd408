import { View } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { colors } from '@/components/theme';
import { TEAM_CHAT_ID } from '@/domain/constants';
import type { ChatMessage } from '@/domain/records/chat';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import type { RootState } from '@/store/rootReducer';
import { getCompany, isEverybodyLoaded, makeUserCache, removeDeletedAndPendingEmployees } from '@/store/selectors';

type ReadReceiptProps = Pick<ChatMessage, 'senderId' | 'readBy' | 'chatId'> & { pending: boolean };

/** How far an own message has come. */
export function ReadReceipt({ pending, senderId, readBy, chatId }: ReadReceiptProps) {
  const isWaiting = useAppSelector((state) => pending && !state.network.connected);
  // By name, not by number: readers leave, and others join.
  const isRead = useAppSelector(
    (state) => !!readBy && !!membersOf(state, chatId)?.every((id) => id === senderId || readBy.includes(id)),
  );
  const icon = isWaiting ? SvgIds.clock : pending ? SvgIds.checkLine : SvgIds.doubleCheckLine;
  const label = pending ? 'common:pending' : isRead ? 'chatMessaging:read_by_all' : 'common:sent';
  return (
    <View role="img" aria-label={t(label)}>
      <Icon svgId={icon} tint={isRead ? colors.highlight : colors.empty} />
    </View>
  );
}

/** Those who can still read the chat: who is laid off or deleted for good stays in its list. */
function membersOf(state: RootState, chatId: string): string[] | undefined {
  if (chatId === TEAM_CHAT_ID) {
    return [getCompany(state).owner, ...removeDeletedAndPendingEmployees(state).map(({ id }) => id)];
  }
  const people = makeUserCache(state);
  const chat = state.chatMessaging.chatHistoryData.find(({ id }) => id === chatId);
  const isLoaded = isEverybodyLoaded(state);
  return chat?.users.filter((id) => (people[id] ? !people[id].deleted : !isLoaded));
}
