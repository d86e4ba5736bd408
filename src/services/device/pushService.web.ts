import { onValue, ref } from 'firebase/database';
import { generateUid } from '@/domain/utils/ids';
import { authentication } from '../firebase/auth';
import { database } from '../firebase/database';
import { notify } from '../reporting/notify';
import type { PushService } from './notificationTypes';

interface StoredPush {
  id: string;
  title: string;
  body?: string;
  data?: Record<string, string>;
}

/** The embedded backend leaves each person's latest push in the database, where an open page hears it. */
export async function loadPushService(): Promise<PushService | undefined> {
  const userId = authentication().currentUser?.uid;
  if (!userId) return undefined;
  return {
    // The server only pushes to people who have a token.
    getToken: async () => `web-${generateUid()}`,
    deleteToken: async () => {},
    onTokenRefresh: () => () => {},
    getInitialMessage: async () => null,
    onOpened: () => () => {},
    onMessage(listener) {
      let isFirst = true;
      return onValue(
        ref(database(), `Pushes/${userId}`),
        (snapshot) => {
          // The first value lay there before the page opened.
          const push: StoredPush | null = isFirst ? null : snapshot.val();
          isFirst = false;
          if (push) listener({ messageId: push.id, notification: push, data: push.data });
        },
        notify,
      );
    },
  };
}
