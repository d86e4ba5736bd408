import { type NavigationProp, type RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import { useCallback, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { Platform } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { useToast } from '@/components/feedback/toast';
import { useOnChange, useUpdatedRef } from '@/components/hooks/hooks';
import { useDimensions } from '@/components/theme/useDimensions';
import { TEAM_CHAT_ID } from '@/domain/constants';
import { presentAlert } from '@/domain/platform/alerts';
import type { Chat } from '@/domain/records/chat';
import type { Schedule } from '@/domain/records/schedule';
import { isPermissionDenied } from '@/domain/utils/errors';
import { getSchedule } from '@/features/scheduling';
import { t } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { popParams, pushParams } from '@/services/navigation/paramSteps';
import type { Routes } from '@/services/navigation/routes';
import { useAppSelector } from '@/store/hooks';
import { getActiveChatData } from '@/store/selectors';
import { getChatType, isTaskChat } from '../../chatKinds';
import { getChat } from '../../operations/chats';

export const teamChat: Chat = { id: TEAM_CHAT_ID, users: [] };

/** The chat of the conversation pane. Whoever navigates here with `chat` opens that one, also a second time. */
export function useChatSelection(pin: string, openPane: () => void, closePane: () => void) {
  const { params } = useRoute<RouteProp<Routes, 'chat'>>();
  const navigation = useNavigation<NavigationProp<Routes, 'chat'>>();
  const alert = useAlert();
  const toast = useToast();
  const chats = useAppSelector((state) => state.chatMessaging.chatHistoryData);
  const find = (chatId: string | undefined) =>
    chatId === TEAM_CHAT_ID ? teamChat : chats.find(({ id }) => id === chatId);

  // A new chat is not listed yet, and one of a task is open to everybody.
  const [selected, setSelected] = useState(() => find(params?.chat) ?? teamChat);
  const listed = find(selected.id);
  const chat = listed ?? selected;
  if (chat !== selected) setSelected(chat);

  // Counted, so that the pane opens once it shows the chat, and a slow read does not undo a later choice.
  const [openings, setOpenings] = useState(0);
  const choices = useRef(0);
  // The chat that is being looked up. On a slow line this takes seconds, in which no message may go to the one before.
  const [wanted, setWanted] = useState(() => (find(params?.chat) ? undefined : params?.chat));
  useEffect(() => {
    if (openings > 0) openPane();
  }, [openings, openPane]);

  const show = useCallback((next: Chat) => {
    setSelected(next);
    setWanted(undefined);
    setOpenings(++choices.current);
    void trackAmplitude(AmplitudeEvents.view_chat, { value: getChatType(next) });
  }, []);

  const ownParam = useRef<string>(undefined);
  // A pane that covers the list is a step of the browser's history, so that Back leads to the list.
  const { webLayout } = useDimensions();
  const isNewStep = useUpdatedRef(!webLayout && !params?.chat);
  const setParam = useCallback(
    (chatId: string) => {
      if (Platform.OS !== 'web') return;
      ownParam.current = chatId;
      if (isNewStep.current) navigation.dispatch(pushParams({ chat: chatId }));
      else navigation.setParams({ chat: chatId });
    },
    [isNewStep, navigation],
  );
  useOnChange(params?.chat, (chatId) => !chatId && closePane());
  // A tablet that is turned upright shows the list alone.
  useOnChange(webLayout, (isWide) => !isWide && params?.chat && navigation.setParams({ chat: undefined }));

  const goToChat = useCallback(
    (next: Chat) => {
      show(next);
      setParam(next.id);
    },
    [setParam, show],
  );

  const deleting = useAppSelector((state) => state.chatMessaging.deletingChat);
  const isInSight = useAppSelector((state) => getActiveChatData(state)?.id === selected.id);
  /** Nobody can write in a chat that was closed to them, and would bring back one that was deleted. */
  useOnChange(
    useMemo(() => ({ listed, deleting }), [listed, deleting]),
    (_, before) => {
      if (listed || before.listed?.id !== selected.id) return;
      const isOwnDeletion = [before.deleting, deleting].includes(selected.id);
      if (!isOwnDeletion && (!selected.lastMessage || isTaskChat(selected))) return;
      // Their text goes with it: whoever looks at the keyboard would miss a toast.
      if (!isOwnDeletion && isInSight) {
        presentAlert(alert, t('chatMessaging:closed_title'), t('chatMessaging:closed'), t);
      }
      setSelected(teamChat);
      if (!webLayout) closePane();
      else if (params?.chat) setParam(TEAM_CHAT_ID);
    },
  );

  // The list brings the schedules of its own chats. Who got a task later is told of messages in a chat that they have yet to join.
  const [schedule, setSchedule] = useState<Schedule | null>(null);
  const goToChatWithId = useEffectEvent(async (chatId: string) => {
    const choice = ++choices.current;
    const listed = find(chatId);
    // The one that is open stays in sight, with what is being typed.
    setWanted(listed || chatId === selected.id ? undefined : chatId);
    const found =
      listed ?? (await getChat(pin, chatId).catch((error) => (isPermissionDenied(error) ? undefined : null)));
    const scheduleId = listed ? null : found?.metadata?.scheduleId;
    const ofTask = scheduleId ? await getSchedule(pin, scheduleId).catch(() => null) : null;
    if (choice !== choices.current) return;
    if (found === undefined) {
      // It is gone, or closed to the user. After any other failure it stays wanted, with what is typed.
      setWanted(undefined);
      navigation.setParams({ chat: undefined });
    }
    if (!found) return toast.show(t('chatMessaging:load_chat_error_message'));
    setSchedule(ofTask);
    show(found);
  });
  useEffect(() => {
    const isOwn = params?.chat === ownParam.current;
    ownParam.current = undefined;
    if (params?.chat && !isOwn) void goToChatWithId(params.chat);
  }, [params]);

  /** The address follows the pane, which also opens at its edge and closes by its own button. */
  function onPaneMoved(isOpen: boolean): void {
    // One that could not be read would lie in the pane for ever.
    if (!isOpen) setWanted(undefined);
    if (isOpen && !params?.chat) setParam(chat.id);
    if (isOpen || !params?.chat) return;
    if (navigation.isFocused()) navigation.dispatch(popParams({ chat: undefined }));
    else navigation.setParams({ chat: undefined });
  }

  return { chat, wanted, openings, schedule, chats, goToChat, onPaneMoved };
}
