import { View } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { colors } from '@/components/theme';
import { TEAM_CHAT_ID } from '@/domain/constants';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import type { RootState } from '@/store/rootReducer';
import { removeDeletedAndPendingEmployees } from '@/store/selectors';

interface ReadReceiptProps {
  pending: boolean;
  readBy?: string[];
  chatId: string;
}

/** How far an own message has come. */
export function ReadReceipt({ pending, readBy, chatId }: ReadReceiptProps) {
  const isWaiting = useAppSelector((state) => pending && !state.network.connected);
  const isRead = useAppSelector((state) => !!readBy && readBy.length >= countReaders(state, chatId));
  const icon = isWaiting ? SvgIds.clock : pending ? SvgIds.checkLine : SvgIds.doubleCheckLine;
  const label = pending ? 'common:pending' : isRead ? 'chatMessaging:read_by_all' : 'common:sent';
  return (
    <View role="img" aria-label={t(label)}>
      <Icon svgId={icon} tint={isRead ? colors.highlight : colors.empty} />
    </View>
  );
}

/** Everybody but the sender. The owner is no employee, so in the team chat that is the number of employees. */
function countReaders(state: RootState, chatId: string): number {
  if (chatId === TEAM_CHAT_ID) return removeDeletedAndPendingEmployees(state).length;
  const chat = state.chatMessaging.chatHistoryData.find(({ id }) => id === chatId);
  return chat ? chat.users.length - 1 : Infinity;
}
