import { onAuthStateChanged } from 'firebase/auth';
import type { ChatMessage } from '@/domain/records/chat';
import { authentication } from '@/services/firebase/auth';

let cache: ReturnType<typeof createMessageCache> | undefined;

/** What each chat showed last, so that it opens at once. In memory only, and emptied by a sign-out. */
export const getMessageCache = () => (cache ??= createMessageCache());

function createMessageCache() {
  // The team chat has the same id in every company.
  const lists = new Map<string, ChatMessage[]>();
  onAuthStateChanged(authentication(), (user) => {
    if (!user) lists.clear();
  });
  return {
    getMessages: (pin: string, chatId: string) => lists.get(`${pin}/${chatId}`),
    setMessages: (pin: string, chatId: string, messages: ChatMessage[]) => void lists.set(`${pin}/${chatId}`, messages),
  };
}
