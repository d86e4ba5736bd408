import { type RouteProp, useIsFocused, useNavigation, useRoute } from '@react-navigation/native';
import { useCallback, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useToast } from '@/components/feedback/toast';
import { colors } from '@/components/theme';
import { t } from '@/i18n';
import type { Stop } from '@/services/listeners/listenersManager';
import type { Routes } from '@/services/navigation/routes';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getActiveUser, getCompany } from '@/store/selectors';
import { listenToChat } from '../listeners/chats';
import { loadTaskChat, type TaskChat, withMember } from '../operations/taskChat';
import { ChatMessagingScreen } from './conversation/ChatMessagingScreen';

/** The conversation about one job note or schedule instruction. */
export function TaskChatScreen() {
  const { params } = useRoute<RouteProp<Routes, 'task-chat'>>();
  const navigation = useAppNavigation();
  const screen = useNavigation();
  const isFocused = useIsFocused();
  const loaded = useTaskChat(params);
  const close = useCallback(() => {
    // A link's page lies over the chat by now.
    if (!screen.isFocused()) return;
    // A page that was opened by its address has nothing behind it.
    if (navigation.canGoBack()) navigation.goBack();
    else navigation.navigate('chat');
  }, [navigation, screen]);
  return (
    <View style={styles.screen}>
      <ChatMessagingScreen
        key={params?.chatId}
        chat={loaded?.chat ?? null}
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
  const userId = useAppSelector((state) => getActiveUser(state).id);
  const [loaded, setLoaded] = useState<TaskChat & { pin: string }>();
  useEffect(() => {
    let isCurrent = true;
    let stop: Stop | undefined;
    function follow(found: TaskChat): void {
      setLoaded({ ...found, pin });
      // People join by writing, and the chat list is live only once its tab has been opened.
      stop = listenToChat(pin, found.chat.id, (chat) => setLoaded({ ...found, chat: withMember(chat, userId), pin }));
    }
    dispatch(loadTaskChat(params)).then(
      (found) => isCurrent && follow(found),
      () => isCurrent && toast.show(t('chatMessaging:load_chat_error_message')),
    );
    return () => {
      isCurrent = false;
      stop?.();
    };
  }, [dispatch, toast, params, pin, userId]);
  return loaded?.pin === pin && loaded.chat.id === params?.chatId ? loaded : undefined;
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: colors.white } });
