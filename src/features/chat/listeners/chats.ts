import { orderBy, query, where } from 'firebase/firestore';
import type { Chat } from '@/domain/records/chat';
import type { Job } from '@/domain/records/job';
import type { Schedule } from '@/domain/records/schedule';
import { extractError } from '@/domain/utils/errors';
import { getJob } from '@/features/jobs';
import { getSchedule } from '@/features/scheduling';
import { addDocumentListener, addFirestoreListener, addKeptListener } from '@/services/listeners/firestoreListener';
import { type Stop, uniqueListenerId } from '@/services/listeners/listenersManager';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { isJobTaskChat, isTaskChat } from '../chatKinds';
import { forgetMessage } from '../offline/keptMessages';
import { outbox } from '../offline/outbox';
import { getAnnouncementListRef, getChatListRef, getChatRef } from '../references';

/** So long the list waits for the titles of its task chats. */
const TITLE_WAIT = 500;

/** Follows the user's chats, and fetches the jobs and schedules that name the task chats among them. */
export function getChats(): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const own = query(getChatListRef(pin), where('users', 'array-contains', getActiveUser(getState()).id ?? ''));
    const asked = new Set<string>();
    let chats: Chat[] | undefined;

    const show = (jobs: Record<string, Job> = {}, schedules: Record<string, Schedule> = {}) => {
      if (!chats) return;
      const type = ActionTypes.LOAD_CHAT_HISTORY_REQUEST_SUCCESS;
      const before = getState().chatMessaging.pendingMessages;
      dispatch(forCompany(pin, { type, chatHistoryData: chats, jobs, schedules }));
      // What failed in a chat that is gone has no place to be sent to.
      const gone = before.deleteAll(getState().chatMessaging.pendingMessages.keys());
      for (const { id } of [...gone.values()].flat()) if (!outbox.get(id)) void forgetMessage(id);
    };

    async function receive(delivered: Chat[]): Promise<void> {
      chats = delivered;
      const { jobs, scheduling } = getState();
      const tasks = delivered.filter((chat) => isTaskChat(chat) && !asked.has(taskOf(chat)));
      for (const chat of tasks) asked.add(taskOf(chat));
      const jobIds = tasks.map((chat) => isJobTaskChat(chat) && chat.metadata?.jobId);
      const scheduleIds = tasks.map((chat) => chat.metadata?.scheduleId);
      const reads = Promise.all([
        readEach(jobIds, (id) => (jobs.data[id] ? null : getJob(pin, id))),
        readEach(scheduleIds, (id) => (scheduling.cache.has(id) ? null : getSchedule(pin, id))),
      ]);
      await withTimeLimit(reads, TITLE_WAIT).catch(() => show());
      show(...(await reads));
    }

    dispatch({ type: ActionTypes.LOAD_CHAT_HISTORY_REQUEST });
    const stop = addKeptListener(
      'historyMessages',
      own,
      ({ docs }) => void receive(docs.map((chat) => ({ ...chat.data(), id: chat.id }))),
      (error) =>
        dispatch(forCompany(pin, { type: ActionTypes.LOAD_CHAT_HISTORY_REQUEST_FAILURE, error: extractError(error) })),
    );
    return () => {
      stop();
      chats = undefined;
    };
  };
}

/** Follows one chat from when it is stored. */
export const listenToChat = (pin: string, chatId: string, onChat: (chat: Chat) => void): Stop =>
  addDocumentListener(
    uniqueListenerId('chat'),
    getChatRef(pin, chatId),
    (stored) => stored.exists() && onChat({ ...stored.data(), id: chatId }),
  );

/** Follows the announcements of one chat at a time, the latest first. */
export function loadAnnouncements(chatId: string): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    dispatch({ type: ActionTypes.LOAD_ANNOUNCEMENTS_REQUEST, chatId });
    return addFirestoreListener(
      'announcementsMessages',
      query(getAnnouncementListRef(pin, chatId), orderBy('announcementCreated', 'desc')),
      ({ docs }) => {
        const messages = docs.map((message) => message.data());
        dispatch(forCompany(pin, { type: ActionTypes.LOAD_ANNOUNCEMENTS_REQUEST_SUCCESS, chatId, messages }));
      },
      (error) => {
        const type = ActionTypes.LOAD_ANNOUNCEMENTS_REQUEST_FAILURE;
        dispatch(forCompany(pin, { type, chatId, error: extractError(error) }));
      },
    );
  };
}

/** A chat goes on with another schedule when its own is deleted. */
const taskOf = ({ id, metadata }: Chat) => `${id}/${metadata?.scheduleId}`;

/** By id. What is gone or cannot be read is left out. */
async function readEach<Item>(
  ids: (string | null | undefined | false)[],
  read: (id: string) => Promise<Item | null> | null,
): Promise<Record<string, Item>> {
  const found: Record<string, Item> = {};
  await Promise.allSettled(
    [...new Set(ids)].map(async (id) => {
      const item = id && (await read(id));
      if (id && item) found[id] = item;
    }),
  );
  return found;
}
