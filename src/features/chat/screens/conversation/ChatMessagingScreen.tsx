import { memo, useCallback, useEffect, useMemo, useState } from 'react';
import { View } from 'react-native';
import type { DerivedValue } from 'react-native-reanimated';
import { useModalState } from '@/components/hooks/hooks';
import { useBackPress } from '@/components/hooks/useBackPress';
import { MediaUploadOptionsModal } from '@/components/media/MediaUploadOptionsModal';
import { AppTheme } from '@/components/theme';
import type { Chat, ChatMessage } from '@/domain/records/chat';
import type { Schedule } from '@/domain/records/schedule';
import { EmployeeModal } from '@/features/employees/views';
import { t } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getActiveUser, getCompany, makeUserCache } from '@/store/selectors';
import { getChatInstruction } from '../../chatKinds';
import type { Draft } from '../../conversation/chatComponentProps';
import { ChatComponent } from '../../conversation/ChatComponent';
import { loadAnnouncements } from '../../listeners/chats';
import { updateChat } from '../../operations/chats';
import { ChatMessagingOptionsModal } from '../../message/ChatMessagingOptionsModal';
import { InstructionSingleModal } from '../../message/InstructionSingleModal';
import { ConversationHeader } from './ConversationHeader';
import { useChatMessagesLoading, useSyncPendingChatMessages } from './useChatMessages';
import { useMessageOptions } from './useMessageOptions';
import { useAnnouncementReading, useInSight, useOpenChat, useReading, useSilenceAfter } from './useOpenChat';
import { useSending } from './useSending';

interface ChatMessagingScreenProps {
  /** Null while its host loads it. Another chat needs another key. */
  chat: Chat | null;
  /** Of a task chat, for as long as the store lacks it. */
  schedule?: Schedule | null;
  /** Rises when the chat is opened anew, as by a tapped notice: that shows its newest message. */
  openings?: number;
  draft?: Draft;
  isOpen: boolean;
  /** How far the pane is open. Absent in the wide layout. */
  transition?: DerivedValue<number>;
  fullScreen?: boolean;
  close: () => void;
}

/** One conversation: it feeds the view, and turns what happens there into operations. */
export const ChatMessagingScreen = memo(function ChatMessagingScreen(props: ChatMessagingScreenProps) {
  const { chat, isOpen, transition, fullScreen, close } = props;
  const chatId = chat?.id;
  const dispatch = useAppDispatch();
  const pin = useAppSelector((state) => getCompany(state).pin);
  const userId = useAppSelector((state) => getActiveUser(state).id ?? '');
  const activeUser = useMemo(() => ({ id: userId }), [userId]);
  const userCache = useAppSelector(makeUserCache);
  const announcements = useAppSelector((state) => state.chatMessaging.announcementData.get(chatId ?? '', none));
  const instruction = useAppSelector(({ jobs, scheduling }) => {
    const { scheduleId, jobId } = chat?.metadata ?? {};
    return getChatInstruction(chat, scheduling.cache.get(scheduleId ?? '') ?? props.schedule, jobs.data[jobId ?? '']);
  });

  const [picksMedia, toggleMedia] = useModalState();
  const [showsMembers, toggleMembers] = useModalState();
  const [showsTask, toggleTask] = useModalState();
  const [showsAnnouncements, toggleAnnouncements] = useModalState();
  const { messages, loadMessages, loading, lastPage } = useChatMessagesLoading(chatId, pin);
  const options = useMessageOptions(chat, messages, props.draft);
  const { onSend, onMediaPicked } = useSending(chat, pin, userId);
  const [readings, setReadings] = useState(0);
  const followReading = async (reading: Promise<void>) => {
    setReadings((count) => count + 1);
    await reading.catch(() => {});
    setReadings((count) => count - 1);
  };
  const isActive = isOpen && chat !== null;
  const [isAway, setIsAway] = useState(false);
  const shown = useInSight() && isOpen ? chat : null;
  const open = useOpenChat(isAway ? null : shown);
  useSilenceAfter(isOpen ? chatId : undefined);
  useSyncPendingChatMessages(chatId);
  // What the device has kept may be read or announced otherwise by now.
  useReading(open, lastPage === undefined ? none : messages);
  useAnnouncementReading(showsAnnouncements ? shown : null);
  // Beside the list there is nothing to close.
  useBackPress(isOpen && Boolean(transition || fullScreen), close);

  // The chat tab and a task chat over it share one listener, which the one in front takes.
  useEffect(() => (chatId && isOpen ? dispatch(loadAnnouncements(chatId)) : undefined), [dispatch, chatId, isOpen]);

  const showAnnouncements = useCallback(() => {
    toggleAnnouncements(true)();
    void trackAmplitude(AmplitudeEvents.check_announcements);
  }, [toggleAnnouncements]);

  return (
    <View style={AppTheme.flex}>
      <ConversationHeader
        chat={chat}
        transition={transition}
        fullScreen={fullScreen}
        onPress={close}
        onUsersPress={toggleMembers(true)}
        onAnnouncementPress={showAnnouncements}
      />
      <ChatComponent
        chat={chat}
        messages={messages}
        announcements={announcements}
        activeUser={activeUser}
        userCache={userCache}
        instruction={instruction}
        isLastPage={lastPage}
        isLoading={loading}
        isActive={isActive}
        openings={props.openings}
        draft={props.draft}
        transition={transition}
        isEdit={options.isEdit}
        selectedMessage={options.selectedMessage}
        announcementsModalVisible={showsAnnouncements}
        onSend={onSend}
        onEdit={options.onEdit}
        onReaction={options.onReaction}
        onMessageLongPress={(message) => isActive && options.showOptions(message)}
        handlePickMedia={toggleMedia(isActive)}
        isReadingMedia={readings > 0}
        loadMoreMessages={loadMessages}
        onAwayChange={setIsAway}
        cancelEditing={options.cancelEditing}
        closeAnnouncements={toggleAnnouncements(false)}
        showUsersModal={toggleMembers(true)}
        showTaskModal={toggleTask(true)}
        onRequestClose={close}
      />
      <ChatMessagingOptionsModal
        visible={options.showsOptions}
        selectedMessage={options.selectedMessage}
        activeUser={activeUser}
        onRequestClose={options.hideOptions}
        onReaction={options.onReaction}
        onMessagingOptionPressed={options.onOption}
      />
      <MediaUploadOptionsModal
        visible={picksMedia}
        onRequestClose={toggleMedia(false)}
        onMediaPicked={onMediaPicked}
        onReading={followReading}
        t={t}
      />
      <EmployeeModal
        title={t('chatMessaging:group_members')}
        userIds={chat?.users ?? nobody}
        showEditButton
        visible={showsMembers}
        onRequestClose={toggleMembers(false)}
        onUserIdsUpdated={async (users) => chat && dispatch(updateChat({ ...chat }, { users }))}
      />
      <InstructionSingleModal instruction={instruction} visible={showsTask} onRequestClose={toggleTask(false)} />
    </View>
  );
});

const none: ChatMessage[] = [];
const nobody: string[] = [];
