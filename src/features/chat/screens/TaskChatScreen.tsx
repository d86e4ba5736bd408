import { type RouteProp, useIsFocused, useRoute } from '@react-navigation/native';
import { useCallback, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useToast } from '@/components/feedback/toast';
import { colors } from '@/components/theme';
import { t } from '@/i18n';
import type { Routes } from '@/services/navigation/routes';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { loadTaskChat, type TaskChat } from '../operations/taskChat';
import { ChatMessagingScreen } from './conversation/ChatMessagingScreen';

/** The conversation about one job note or schedule instruction. */
export function TaskChatScreen() {
  const { params } = useRoute<RouteProp<Routes, 'task-chat'>>();
  const navigation = useAppNavigation();
  const isFocused = useIsFocused();
  const loaded = useTaskChat(params);
  // After a send or a newer chat list the store knows better.
  const open = useAppSelector(({ chatMessaging: { activeChatData } }) =>
    activeChatData?.id === loaded?.chat.id ? activeChatData : null,
  );
  // A page that was opened by its address has nothing behind it.
  const close = useCallback(
    () => (navigation.canGoBack() ? navigation.goBack() : navigation.navigate('chat')),
    [navigation],
  );
  return (
    <View style={styles.screen}>
      <ChatMessagingScreen
        key={params?.chatId}
        chat={open ?? loaded?.chat ?? null}
        schedule={loaded?.schedule}
        isOpen={isFocused}
        fullScreen
        close={close}
      />
    </View>
  );
}

function useTaskChat(params: Routes['task-chat']): TaskChat | undefined {
  const dispatch = useAppDispatch();
  const toast = useToast();
  const pin = useAppSelector((state) => getCompany(state).pin);
  const [loaded, setLoaded] = useState<TaskChat & { pin: string }>();
  useEffect(() => {
    let isCurrent = true;
    dispatch(loadTaskChat(params)).then(
      (found) => isCurrent && setLoaded({ ...found, pin }),
      () => isCurrent && toast.show(t('chatMessaging:load_chat_error_message')),
    );
    return () => {
      isCurrent = false;
    };
  }, [dispatch, toast, params, pin]);
  return loaded?.pin === pin && loaded.chat.id === params?.chatId ? loaded : undefined;
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: colors.white } });
