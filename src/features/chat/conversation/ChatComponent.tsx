/*
 * Lays out a conversation as a message list over a composer, with three modals beside them.
 * Messages and users arrive as props; the state kept here is whether a recording is running and
 * which message is being reacted to. The actions given to each bubble can set that message, which
 * opens the emoji picker, and react passes the choice on. The recording flag comes up from the
 * composer and goes back down to it and into the list's bottom space.
 */
import { useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import Animated, { interpolate, useAnimatedStyle } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Spinner } from '@/components/feedback/Spinner';
import { withImageModal } from '@/components/media/ImageModalProvider';
import { AppTheme, colors, spacing, TAB_BAR_HEIGHT } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { useAppSelector } from '@/store/hooks';
import { EmojiModal } from '../emoji/EmojiModal';
import { AnnouncementsModal } from '../message/AnnouncementsModal';
import { ChatBubble } from '../message/ChatBubble';
import { EditMessageModal } from '../message/EditMessageModal';
import { GROWN } from '../panes/SlidingPanes';
import { PAGE_MARGIN } from '../panes/spacing';
import { RECORDER_HEIGHT } from '../voice/AudioRecordingTrack';
import type { ChatComponentProps, ShownMessage } from './chatComponentProps';
import { ChatIntro } from './ChatIntro';
import { Composer } from './Composer';
import { LoadEarlier } from './LoadEarlier';
import { MessageList } from './MessageList';
import { useConversationActions } from './useConversationActions';
import { useKeyboardShift } from './useKeyboardShift';

/** The messages of one conversation and its composer. It fills the room under the header, and owns no data. */
export const ChatComponent = withImageModal(function ChatComponent(props: ChatComponentProps) {
  const { messages, announcements, chat, activeUser, userCache, isLastPage, isLoading, isActive, transition } = props;
  const [isRecording, setIsRecording] = useState(false);
  const [reactingTo, setReactingTo] = useState<ShownMessage>();
  const actions = useConversationActions(props, setReactingTo);
  // Offline, an empty list skips the spinner even while loading, so that the header with its
  // no-connection line can show.
  const isOnline = useAppSelector((state) => state.network.connected);

  const { bottom } = useSafeAreaInsets();
  const { webLayout } = useDimensions();
  // In this layout the inset strip under the composer is left out, and the keyboard shift counts
  // the tab bar and page margin too.
  const isBesideList = webLayout && !transition;
  const { shift, keyboardHeight } = useKeyboardShift(
    bottom + (isBesideList ? TAB_BAR_HEIGHT + PAGE_MARGIN : 0),
    isActive,
  );
  // Half of GROWN gives an opacity of 0.5, and clamping holds it at 1 beyond GROWN. Without a
  // transition the pane is opaque.
  const motion = useAnimatedStyle(() => ({
    opacity: transition ? interpolate(transition.get(), [0, GROWN], [0, 1], 'clamp') : 1,
    transform: [{ translateY: shift.get() }],
  }));

  const renderBubble = (message: ShownMessage, row?: { announcementList: boolean; isLast: boolean }) => (
    <ChatBubble
      {...row}
      message={message}
      user={userCache[message.senderId]}
      activeUserId={activeUser.id}
      actions={actions}
    />
  );
  const react = (emoji: string) => {
    // The lookup below still works after this, because reactingTo is this render's value. A
    // message gone from the list falls back to the copy held here.
    setReactingTo(undefined);
    // Others may have reacted while the picker was open.
    if (reactingTo) props.onReaction(emoji, messages.find(({ id }) => id === reactingTo.id) ?? reactingTo);
  };

  // An undefined isLastPage means the answer is still out, so the strict comparison shows the
  // intro and not the button for older messages.
  const hasOlder = isLastPage === false;
  const header = (
    <View style={{ paddingTop: spacing('lg') + keyboardHeight }}>
      {hasOlder ? (
        <LoadEarlier isLoading={isLoading} onPress={props.loadMoreMessages} />
      ) : (
        chat && <ChatIntro {...props} chat={chat} />
      )}
    </View>
  );

  // Reaching the oldest row loads more only off the web, while older messages exist and no load is
  // running; on the web the header button does it. The modals stand outside the animated view, so
  // its shift and fade leave them alone.
  return (
    <View style={styles.frame}>
      <Animated.View style={[AppTheme.flex, motion]}>
        {messages.length === 0 && isLoading && isOnline ? (
          <View style={[AppTheme.flex, AppTheme.alignCenter]}>
            <Spinner size="large" />
          </View>
        ) : (
          <MessageList
            messages={messages}
            openings={props.openings}
            renderBubble={renderBubble}
            header={header}
            bottomSpace={spacing('sm') + (isRecording ? spacing('xl') + RECORDER_HEIGHT : 0)}
            keyboardHeight={keyboardHeight}
            onAwayChange={props.onAwayChange}
            onOldestReached={Platform.OS !== 'web' && hasOlder && !isLoading ? props.loadMoreMessages : undefined}
          />
        )}
        <Composer
          isActive={isActive}
          draft={props.draft}
          hasChat={chat !== null}
          isRecording={isRecording}
          onSend={actions.handleSend}
          onAttach={actions.handlePickMedia}
          isAttaching={props.isReadingMedia}
          onRecordingActiveChange={setIsRecording}
        />
        {!isBesideList && (
          <View style={{ height: bottom, backgroundColor: isRecording ? colors.white : colors.lightGrey }} />
        )}
      </Animated.View>
      <AnnouncementsModal
        visible={props.announcementsModalVisible}
        announcements={announcements}
        renderBubble={renderBubble}
        onRequestClose={props.closeAnnouncements}
      />
      <EditMessageModal
        visible={props.isEdit && isActive}
        message={props.selectedMessage}
        draft={props.draft}
        onCancel={props.cancelEditing}
        onSubmit={props.onEdit}
      />
      <EmojiModal visible={!!reactingTo} onSelect={react} onRequestClose={() => setReactingTo(undefined)} />
    </View>
  );
});

/**
 * Clipping keeps the shifted column from being drawn over what surrounds the frame.
 */
const styles = StyleSheet.create({ frame: { ...AppTheme.container, overflow: 'hidden' } });
