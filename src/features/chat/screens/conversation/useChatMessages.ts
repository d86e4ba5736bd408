import { useEffect, useEffectEvent, useMemo, useSyncExternalStore } from 'react';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { createMessageFeed, type MessagePage } from '../../listeners/messageFeed';
import { mergeMessages } from '../../messages';
import { syncPendingMessages } from '../../operations/sending';

/** The newest messages of a chat together with the pending ones. `loadMessages` asks for 20 more. */
export function useChatMessagesLoading(chatId: string | undefined, pin: string) {
  const feed = useMemo(() => (chatId && pin ? createMessageFeed(pin, chatId) : noFeed), [chatId, pin]);
  const page = useSyncExternalStore(feed.subscribe, feed.getPage);
  const pending = usePending(chatId);
  const isOnline = useIsOnline();
  const messages = useMemo(() => mergeMessages(page.messages, pending), [page.messages, pending]);
  return { messages, loadMessages: feed.loadMore, loading: page.loading && isOnline, lastPage: page.lastPage };
}

/** Checks the pending messages when the chat opens and whenever the device is back online. */
export function useSyncPendingChatMessages(chatId: string | undefined): void {
  const dispatch = useAppDispatch();
  const pending = usePending(chatId);
  const isOnline = useIsOnline();
  const sync = useEffectEvent((id: string) => {
    // What cannot be looked up stays as it is until the next check.
    if (pending?.length) dispatch(syncPendingMessages(id, pending)).catch(() => {});
  });
  useEffect(() => {
    if (isOnline && chatId) sync(chatId);
  }, [isOnline, chatId]);
}

const usePending = (chatId = '') => useAppSelector((state) => state.chatMessaging.pendingMessages.get(chatId));

const useIsOnline = () => useAppSelector((state) => state.network.connected);

const noPage: MessagePage = { messages: [], loading: false };
const noFeed = { getPage: () => noPage, loadMore: () => {}, subscribe: () => () => {} };
