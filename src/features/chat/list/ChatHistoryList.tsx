import { useCallback, useState } from 'react';
import { StyleSheet } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { useAlert } from '@/components/dialogs/alert';
import { EmptyTextPlaceholder } from '@/components/feedback/emptyStates';
import { Spinner } from '@/components/feedback/Spinner';
import { SvgIds } from '@/components/icons/Icon';
import type { OptionsModalOption } from '@/components/pickers/options';
import { OptionsModal } from '@/components/pickers/OptionsModal';
import { AnimatedFlatList } from '@/components/scrolling/AnimatedFlatList';
import { colors, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import type { Chat } from '@/domain/records/chat';
import { navigateToContactsScreen } from '@/features/employees/views';
import { t } from '@/i18n';
import { ChatItem } from '../row/ChatItem';
import { ChatItemWrapper } from './ChatItemWrapper';

interface ChatHistoryListProps {
  chats: Chat[];
  /** Id of the chat in the conversation pane. */
  selectedChat: string;
  loading: boolean;
  hasEmployees: boolean;
  onPress: (chat: Chat) => void;
  onRefresh: () => void;
  onDeleteChat: (chat: Chat) => void;
  onChangeChatName: (chat: Chat) => void;
}

export function ChatHistoryList(props: ChatHistoryListProps) {
  const { chats, selectedChat, loading, onPress } = props;
  const alert = useAlert();
  // The chat stays while its menu fades out.
  const [menu, setMenu] = useState<{ chat: Chat; visible: boolean }>();
  const showOptions = useCallback((chat: Chat) => setMenu({ chat, visible: true }), []);
  const renderItem = useCallback(
    ({ item }: { item: Chat }) => (
      <ChatItemWrapper chat={item} selected={item.id === selectedChat} onPress={onPress} onOptions={showOptions} />
    ),
    [selectedChat, onPress, showOptions],
  );

  const confirmDelete = (chat: Chat) => {
    const question = `${t('chatMessaging:delete_chat_confirm_message')}\n\n${t('chatMessaging:delete_chat_for_all')}`;
    alert(t('chatMessaging:delete_chat'), question, [
      { text: t('common:cancel'), style: 'cancel' },
      { text: t('common:continue'), style: 'destructive', onPress: () => props.onDeleteChat(chat) },
    ]);
  };
  const optionsOf = (chat: Chat): OptionsModalOption[] => [
    {
      value: 'name',
      text: t('chatMessaging:change_name'),
      icon: SvgIds.edit,
      onPress: () => props.onChangeChatName(chat),
    },
    {
      value: 'delete',
      text: t('chatMessaging:delete_chat'),
      icon: SvgIds.trash,
      destructive: true,
      onPress: () => confirmDelete(chat),
    },
  ];

  return (
    <>
      <AnimatedFlatList
        data={chats}
        keyExtractor={idOf}
        renderItem={renderItem}
        onRefresh={props.onRefresh}
        keyboardShouldPersistTaps="handled"
        ListEmptyComponent={
          loading ? (
            <Spinner color={colors.empty} style={styles.spinner} />
          ) : (
            <NoChats hasEmployees={props.hasEmployees} />
          )
        }
      />
      <OptionsModal
        visible={menu?.visible ?? false}
        options={menu && optionsOf(menu.chat)}
        headerComponent={() => menu && <ChatItem chat={menu.chat} selected style={styles.menuHead} />}
        onRequestClose={() => setMenu((shown) => shown && { ...shown, visible: false })}
      />
    </>
  );
}

function NoChats({ hasEmployees }: { hasEmployees: boolean }) {
  return (
    <EmptyTextPlaceholder
      svgId={SvgIds.emptyChats}
      iconSize={116}
      title={t('chatMessaging:empty_chats')}
      description={t(`chatMessaging:empty_chats_${hasEmployees ? 'description' : 'invite_team_description'}`)}
      bottomContent={
        !hasEmployees && (
          <ButtonSmall
            label={t('chatMessaging:empty_chats_button')}
            svgId={SvgIds.plusSmall}
            onPress={() => navigateToContactsScreen('more')}
          />
        )
      }
      style={styles.empty}
    />
  );
}

const idOf = ({ id }: Chat) => id;

const styles = StyleSheet.create({
  spinner: { alignSelf: 'center', marginTop: spacing('xxl') },
  empty: { paddingTop: spacing('xxl'), paddingHorizontal: spacing('xl') },
  menuHead: { paddingHorizontal: HORIZONTAL_PADDING, paddingVertical: spacing('md') },
});
