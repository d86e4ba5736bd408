import { useIsFocused } from '@react-navigation/native';
import { useCallback, useEffect, useMemo, useReducer, useRef, useState } from 'react';
import { Keyboard } from 'react-native';
import { useOnChange } from '@/components/hooks/hooks';
import { VIEW_AS_BAR_HEIGHT } from '@/components/theme/metrics';
import { useDimensions } from '@/components/theme/useDimensions';
import type { Chat } from '@/domain/records/chat';
import type { Schedule } from '@/domain/records/schedule';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getActiveUser, getCompany } from '@/store/selectors';
import { ChatListColumn, type ChatListColumnProps } from '../list/ChatListColumn';
import type { Draft } from '../conversation/chatComponentProps';
import { findDirectChat } from '../list/search';
import { getChats } from '../listeners/chats';
import { ChatUsersModal } from '../members/ChatUsersModal';
import { EditChatModal } from '../members/EditChatModal';
import { newChat } from '../messages';
import { MessagingSwiper } from '../panes/MessagingSwiper';
import type { MessagingSwiperHandle, RightPaneProps } from '../panes/swiperProps';
import { teamChat, useChatSelection } from './chat/useChatSelection';
import { ChatMessagingScreen } from './conversation/ChatMessagingScreen';

/** The chat tab. Nothing of it outlives a change of company or of user. */
export function ChatScreen() {
  const pin = useAppSelector((state) => getCompany(state).pin);
  const userId = useAppSelector((state) => getActiveUser(state).id);
  return pin && userId ? <Chats key={`${pin}/${userId}`} pin={pin} userId={userId} /> : null;
}

function Chats({ pin, userId }: { pin: string; userId: string }) {
  const isFocused = useIsFocused();
  const { webLayout } = useDimensions();
  const bottomOffset = useAppSelector(({ activeUser, tutorial }) => {
    // Side by side, the panes fill what the bars leave by themselves.
    const bars = webLayout ? 0 : [activeUser.isViewingAsUserId, activeUser.isViewingCompany].filter(Boolean).length;
    return bars * VIEW_AS_BAR_HEIGHT || tutorial.progressHeight;
  });
  const swiper = useRef<MessagingSwiperHandle>(null);
  const openPane = useCallback(() => swiper.current?.openDrawer(), []);
  const closePane = () => swiper.current?.closeDrawer();
  const { chats, goToChat, ...selection } = useChatSelection(pin, openPane, closePane);
  const shownId = selection.wanted ?? selection.chat.id;
  // A turn of the device mounts the conversation anew, in its other place.
  const draft = useMemo(() => ({ chatId: shownId, text: '' }), [shownId]);
  const refresh = useChatList();
  const [isPicking, setPicking] = useState(false);
  const [renamed, setRenamed] = useState<Chat>();

  const list = useMemo<Omit<ChatListColumnProps, 'selectedChat'>>(
    () => ({
      onTeamChat: () => goToChat(teamChat),
      onPickUsers() {
        Keyboard.dismiss();
        setPicking(true);
      },
      onPress: goToChat,
      onChangeChatName: setRenamed,
      onRefresh: refresh,
    }),
    [goToChat, refresh],
  );

  function startChat(picked: string[]): void {
    setPicking(false);
    const [first, second] = picked;
    const known = first && !second ? findDirectChat(chats, first) : undefined;
    goToChat(known ?? newChat([...picked, userId]));
    if (!known) void trackAmplitude(AmplitudeEvents.add_dm);
  }

  return (
    <>
      <MessagingSwiper
        ref={swiper}
        withPortal
        LeftComp={ListPane}
        RightComp={ConversationPane}
        data={{ ...selection, draft, list }}
        isActive={isFocused}
        bottomOffset={bottomOffset}
      />
      <ChatUsersModal visible={isPicking} onRequestClose={() => setPicking(false)} onStart={startChat} />
      <EditChatModal visible={renamed !== undefined} chat={renamed} onClose={() => setRenamed(undefined)} />
    </>
  );
}

/** Keeps the list live while the device is online. The answer listens anew. */
function useChatList(): () => void {
  const dispatch = useAppDispatch();
  const isOnline = useAppSelector((state) => state.network.connected);
  const [round, refresh] = useReducer((count: number) => count + 1, 0);
  useEffect(() => (isOnline ? dispatch(getChats()) : undefined), [dispatch, isOnline, round]);
  return refresh;
}

interface PaneData {
  data: {
    chat: Chat;
    wanted: string | undefined;
    openings: number;
    schedule: Schedule | null;
    draft: Draft;
    list: Omit<ChatListColumnProps, 'selectedChat'>;
    onPaneMoved: (isOpen: boolean) => void;
  };
}

const ListPane = ({ data }: PaneData) => <ChatListColumn {...data.list} selectedChat={data.chat.id} />;

function ConversationPane({ data, isOpen, transition, close }: RightPaneProps & PaneData) {
  const { chat, wanted, openings, schedule, draft, onPaneMoved } = data;
  useOnChange(isOpen, () => transition && onPaneMoved(isOpen));
  return (
    <ChatMessagingScreen
      key={wanted ?? chat.id}
      chat={wanted ? null : chat}
      schedule={schedule}
      openings={openings}
      draft={draft}
      isOpen={isOpen}
      transition={transition}
      close={close}
    />
  );
}
