import AsyncStorage from '@react-native-async-storage/async-storage';
import type { Chat } from '@/domain/records/chat';
import type { SentMessage } from '@/store/actions/chat';

// The outbox as the device holds it. The stored state would not do: it is written a moment late, and for one company only.

/** One message, bound to the chat, the company and the account in which it was begun. It waits for all three. */
export interface KeptMessage {
  readonly pin: string;
  readonly chat: Chat;
  readonly account: string | undefined;
  /** Replaced by an edit, and when its files have been uploaded. A failed one waits for its sender to try again. */
  message: SentMessage;
}

/** Each has an entry of its own, so that two tabs do not write over each other. */
const PREFIX = 'chat-outbox/';

/** Where there is no room, the message is sent all the same. */
export const keepMessage = ({ pin, chat, account, message }: KeptMessage) =>
  AsyncStorage.setItem(PREFIX + message.id, JSON.stringify({ pin, chat, account, message })).catch(() => {});

export const forgetMessage = (messageId: string) => AsyncStorage.removeItem(PREFIX + messageId).catch(() => {});

/** The oldest first. */
export async function readKeptMessages(): Promise<KeptMessage[]> {
  try {
    const keys = (await AsyncStorage.getAllKeys()).filter((key) => key.startsWith(PREFIX));
    const texts = await Promise.all(keys.map((key) => AsyncStorage.getItem(key)));
    const kept: KeptMessage[] = texts.flatMap((text) => (text ? JSON.parse(text) : []));
    return kept.sort((a, b) => a.message.createdAt - b.message.createdAt);
  } catch {
    return [];
  }
}
