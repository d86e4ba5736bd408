import { limit, orderBy, query, type QuerySnapshot } from 'firebase/firestore';
import type { ChatMessage } from '@/domain/records/chat';
import { addChangesListener } from '@/services/listeners/firestoreListener';
import { type Stop, uniqueListenerId } from '@/services/listeners/listenersManager';
import { keepRecord, sameItems } from '@/store/keepIdentity';
import { mergeMessages } from '../messages';
import { getMessageListRef } from '../references';
import { getMessageCache } from './messageCache';

export interface MessagePage {
  /** Newest first. */
  messages: ChatMessage[];
  loading: boolean;
  /** No older messages exist. Unknown until the server has answered. */
  lastPage?: boolean;
}

const PAGE = 20;
/** So long a sent message is shown although the query has not delivered it. */
const SENT_GRACE = 2000;

const watchers = new Set<(pin: string, message: ChatMessage) => void>();

/** The answer to a send may come before the query has the message, which would vanish in between. */
export function showSentMessage(pin: string, message: ChatMessage): void {
  for (const watcher of watchers) watcher(pin, message);
}

/** The newest messages of a chat, live while somebody subscribes. Unchanged messages keep their identity. */
export function createMessageFeed(pin: string, chatId: string) {
  let loaded = getMessageCache().getMessages(pin, chatId) ?? [];
  let sent: { message: ChatMessage; at: number }[] = [];
  let page: MessagePage = { messages: loaded, loading: true };
  let onChange: (() => void) | undefined;
  let stopQuery: Stop | undefined;

  function publish(change: Partial<MessagePage>): void {
    const extra = sent.map(({ message }) => message);
    const merged = mergeMessages(loaded, extra);
    const next = { ...page, ...change, messages: sameItems(merged, page.messages) ? page.messages : merged };
    if (next.messages === page.messages && next.loading === page.loading && next.lastPage === page.lastPage) return;
    page = next;
    onChange?.();
  }

  function loadMore(): void {
    if (!onChange || (page.lastPage && stopQuery)) return;
    const size = loaded.length + PAGE;
    let delivered = new Map<string, ChatMessage>();
    const stopPrevious = stopQuery;
    stopQuery = addChangesListener(
      uniqueListenerId('messages'),
      query(getMessageListRef(pin, chatId), orderBy('createdAt', 'desc'), limit(size)),
      (snapshot, changed) => {
        delivered = read(snapshot, changed, delivered);
        receive([...delivered.values()], snapshot.metadata.fromCache, size);
      },
      () => {
        stopQuery?.();
        stopQuery = undefined;
        publish({ loading: false });
      },
      { includeMetadataChanges: true },
    );
    // Only now, so that the SDK still holds what both queries share.
    stopPrevious?.();
    publish({ loading: true });
  }

  /** Decodes only what has changed: a read mark arrives with all the messages around it. */
  function read(
    { docs }: QuerySnapshot<ChatMessage>,
    changed: ReadonlySet<string>,
    delivered: ReadonlyMap<string, ChatMessage>,
  ): Map<string, ChatMessage> {
    const known = new Map(loaded.map((message) => [message.id, message]));
    return new Map(
      docs.map((stored) => {
        const { id } = stored;
        const message = changed.has(id) ? undefined : delivered.get(id);
        return [id, message ?? keepRecord(known.get(id), stored.data())];
      }),
    );
  }

  function receive(messages: ChatMessage[], fromCache: boolean, size: number): void {
    // The SDK's cache cannot tell where a chat begins, and may hold less than is shown.
    if (fromCache && messages.length < loaded.length) return;
    loaded = messages;
    getMessageCache().setMessages(pin, chatId, loaded);
    sent = sent.filter(({ message, at }) => !isLoaded(message) && Date.now() - at < SENT_GRACE);
    publish(fromCache ? {} : { loading: false, lastPage: messages.length < size });
  }

  function watchSent(sentPin: string, message: ChatMessage): void {
    if (sentPin !== pin || message.chatId !== chatId || isLoaded(message)) return;
    sent = [{ message, at: Date.now() }, ...sent];
    publish({});
  }

  const isLoaded = (message: ChatMessage) => loaded.some(({ id }) => id === message.id);

  return {
    getPage: () => page,
    loadMore,
    subscribe(listener: () => void): Stop {
      onChange = listener;
      watchers.add(watchSent);
      loadMore();
      return () => {
        watchers.delete(watchSent);
        stopQuery?.();
        onChange = stopQuery = undefined;
      };
    },
  };
}
