import { useEffect, useRef, useSyncExternalStore } from 'react';
import { AppState } from 'react-native';
import type { Chat, ChatMessage } from '@/domain/records/chat';
import { SharedAudioRecording } from '@/services/audio/SharedAudioRecording';
import { ActionTypes } from '@/store/actionTypes';
import type { AppThunk } from '@/store/dispatch';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getActiveChatData, getActiveUser, selectUnreadAnnouncements, selectUnreadChats } from '@/store/selectors';
import { unreadBy } from '../../messages';
import { clearUnreadAnnouncement, clearUnreadChats, markMessagesRead } from '../../operations/reading';
import { useConnection } from '../../useConnection';

/** False in a hidden window, where nobody reads. */
export const useInSight = () => useSyncExternalStore(followSight, () => AppState.currentState !== 'background');

/** Tells the app which chat the user looks at. Answers with it once the app knows. */
export function useOpenChat(shown: Chat | null): Chat | null {
  const dispatch = useAppDispatch();
  const openId = useAppSelector((state) => getActiveChatData(state)?.id);
  const shownId = shown?.id;

  // Also after the screen that is being left has cleared the same chat.
  useEffect(() => {
    if (shown && shown.id !== openId) dispatch({ type: ActionTypes.SET_ACTIVE_CHAT_SCREEN, activeChatData: shown });
  }, [dispatch, shown, openId]);
  useEffect(() => (shownId ? () => dispatch(leaveChat(shownId)) : undefined), [dispatch, shownId]);

  return shownId === openId ? shown : null;
}

function followSight(onChange: () => void): () => void {
  const changes = AppState.addEventListener('change', onChange);
  return () => changes.remove();
}

/** A recording and a voice message end with their conversation. */
export function useSilenceAfter(chatId: string | undefined): void {
  useEffect(() => {
    if (!chatId) return undefined;
    return () => {
      void SharedAudioRecording.stopRecording();
      void SharedAudioRecording.stopPlaying();
    };
  }, [chatId]);
}

/** Marks what the open chat shows as read, and clears its notices. */
export function useReading(open: Chat | null, messages: readonly ChatMessage[]): void {
  const dispatch = useAppDispatch();
  const userId = useAppSelector((state) => getActiveUser(state).id ?? '');
  const chatId = useConnection() ? open?.id : undefined;
  const notices = useAppSelector((state) => chatId && selectUnreadChats(state)[chatId]);

  useEffect(() => {
    if (chatId && notices) dispatch(clearUnreadChats(chatId)).catch(leaveUnread);
  }, [dispatch, chatId, notices]);

  // A refused mark changes the list too. It is tried again when messages come or go, not without end.
  const tried = useRef('');
  const extent = `${chatId}/${messages.length}/${messages[0]?.id}/${messages.at(-1)?.id}`;
  useEffect(() => {
    if (tried.current === extent) return;
    tried.current = extent;
    const unread = unreadBy(userId, messages);
    if (open && chatId && unread.length > 0) dispatch(markMessagesRead(open, unread)).catch(leaveUnread);
  }, [dispatch, open, chatId, userId, messages, extent]);
}

/** Clears the notices of the announcements that are listed. */
export function useAnnouncementReading(listed: Chat | null): void {
  const dispatch = useAppDispatch();
  const chatId = useConnection() ? listed?.id : undefined;
  const notices = useAppSelector((state) => chatId && selectUnreadAnnouncements(state)[chatId]);
  useEffect(() => {
    if (chatId && notices) dispatch(clearUnreadAnnouncement(chatId)).catch(leaveUnread);
  }, [dispatch, chatId, notices]);
}

/** A mark that fails is tried again when the chat is next read. */
function leaveUnread(): void {}

/** Another screen may have opened its chat already. */
function leaveChat(chatId: string): AppThunk {
  return (dispatch, getState) => {
    if (getActiveChatData(getState())?.id !== chatId) return;
    dispatch({ type: ActionTypes.SET_ACTIVE_CHAT_SCREEN, activeChatData: null });
  };
}
