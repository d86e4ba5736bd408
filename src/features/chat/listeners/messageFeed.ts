import { endAt, limit, orderBy, query, type QuerySnapshot, startAt } from 'firebase/firestore';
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
/** So many new messages the newest stretch takes before the older ones are let go. */
const ROOM = 200;
/** So long a sent message is shown although the query has not delivered it. */
const SENT_GRACE = 2000;

/**
 * A part of the chat with a query of its own, so that an older page does not load the newer ones again. It goes from one time back
 * to another, both included, or ends sooner: after `size` messages.
 */
interface Stretch {
  from: number;
  to: number;
  size: number;
  /** Newest first. */
  messages: ChatMessage[];
  hasAnswer: boolean;
  stop: Stop;
}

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
  /** The newest first. */
  let stretches: Stretch[] = [];

  function publish(change: Partial<MessagePage>): void {
    const extra = sent.map(({ message }) => message);
    const merged = mergeMessages(loaded, extra);
    const next = { ...page, ...change, messages: sameItems(merged, page.messages) ? page.messages : merged };
    if (next.messages === page.messages && next.loading === page.loading && next.lastPage === page.lastPage) return;
    page = next;
    onChange?.();
  }

  function loadMore(): void {
    const [newest] = stretches;
    const oldest = loaded.at(-1);
    if (!onChange || (page.lastPage && newest)) return;
    if (!newest) {
      stretches = [follow({ size: loaded.length + PAGE, messages: loaded })];
    } else if (oldest && stretches.at(-1)?.messages.length) {
      // The message at the seam belongs to both: another one may have the same time.
      stretches.push(follow({ from: oldest.createdAt, size: PAGE + 1 }));
      if (isFull(newest)) {
        // The next message would push out the one at the seam.
        stretches[0] = follow({ ...newest, to: endOf(newest), size: newest.messages.length + ROOM });
        // Only now, so that the SDK still holds what both queries share.
        newest.stop();
      }
    }
    publish({ loading: true });
  }

  function follow(part: Partial<Stretch> & Pick<Stretch, 'size'>): Stretch {
    const stretch = { from: Infinity, to: -Infinity, messages: [], hasAnswer: false, stop() {}, ...part };
    const { from, to, size } = stretch;
    let delivered = new Map<string, ChatMessage>();
    stretch.stop = addChangesListener(
      uniqueListenerId('messages'),
      query(
        getMessageListRef(pin, chatId),
        orderBy('createdAt', 'desc'),
        ...(from < Infinity ? [startAt(from)] : []),
        ...(to > -Infinity ? [endAt(to)] : []),
        limit(size),
      ),
      (snapshot, changed) => {
        delivered = read(snapshot, changed, delivered);
        receive(stretch, [...delivered.values()], snapshot.metadata.fromCache);
      },
      () => {
        release(stretches.indexOf(stretch));
        publish({ loading: false });
      },
      { includeMetadataChanges: true },
    );
    return stretch;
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

  function receive(stretch: Stretch, messages: ChatMessage[], fromCache: boolean): void {
    // The SDK's cache cannot tell where a chat begins, and may hold less than is shown.
    if (fromCache && messages.length < stretch.messages.length) return;
    stretch.messages = messages;
    if (!fromCache) stretch.hasAnswer = true;
    // After a long time without a connection, so much may be new that the older ones do not follow on it any more.
    const gap = stretches.findIndex((older, index) => index > 0 && older.from < endOf(stretches[index - 1]!));
    if (gap > 0) release(gap);
    loaded = joinStretches(stretches);
    getMessageCache().setMessages(pin, chatId, loaded);
    sent = sent.filter(({ message, at }) => !isLoaded(message) && Date.now() - at < SENT_GRACE);
    const last = stretches.at(-1);
    publish(last?.hasAnswer ? { loading: false, lastPage: endOf(last) === -Infinity } : {});
  }

  /** Ends a stretch, and with it the older ones. */
  function release(index: number): void {
    if (index < 0) return;
    for (const { stop } of stretches.splice(index)) stop();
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
        release(0);
        onChange = undefined;
      };
    },
  };
}

/** It may end sooner than it could. */
const isFull = ({ messages, size }: Stretch) => messages.length >= size;

/** The time back to which nothing is missing. */
const endOf = (stretch: Stretch) => (isFull(stretch) ? (stretch.messages.at(-1)?.createdAt ?? 0) : stretch.to);

const joinStretches = (stretches: readonly Stretch[]): ChatMessage[] => {
  const byId = new Map<string, ChatMessage>();
  for (const { messages } of stretches) {
    for (const message of messages) if (!byId.has(message.id)) byId.set(message.id, message);
  }
  return [...byId.values()];
};
