import { TASK_CHAT } from '@/domain/constants';
import type { Chat } from '@/domain/records/chat';
import type { Schedule } from '@/domain/records/schedule';
import { removeDuplicates } from '@/domain/utils/collections';
import { getJob } from '@/features/jobs';
import { getSchedule } from '@/features/scheduling';
import type { Routes } from '@/services/navigation/routes';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { getAdminEmployees } from '@/store/selectors/people';
import { getChat } from './chats';

export interface TaskChat {
  chat: Chat;
  /** The store holds only the schedules of days that were looked at. */
  schedule: Schedule | null;
}

export const withMember = (chat: Chat, userId?: string | null): Chat => ({
  ...chat,
  users: removeDuplicates([...chat.users, userId]),
});

/** The chat of an instruction with the user in it. Nothing is written: its first message stores it. */
export function loadTaskChat(params: Routes['task-chat']): AppThunk<Promise<TaskChat>> {
  return async (_dispatch, getState) => {
    const { chatId, instructionType, instructionId, scheduleId = null, jobId = null, users } = params ?? {};
    if (!chatId) throw new Error('No chat was named');
    const { chatMessaging, scheduling, jobs } = getState();
    const { pin, owner } = getCompany(getState());
    const userId = getActiveUser(getState()).id;

    const [stored, schedule] = await Promise.all([
      chatMessaging.chatHistoryData.find(({ id }) => id === chatId) ?? getChat(pin, chatId),
      scheduleId ? (scheduling.cache.get(scheduleId) ?? getSchedule(pin, scheduleId)) : null,
    ]);
    if (stored) return { chat: withMember(stored, userId), schedule };
    if (!instructionType) throw new Error('No task was named');

    // The address of a reloaded page has lost the list of people.
    const job = !users && instructionType === 'job' && jobId ? (jobs.data[jobId] ?? (await getJob(pin, jobId))) : null;
    const people = users ?? (instructionType === 'job' ? job?.accessList : schedule?.employeeIds) ?? [];
    const admins = getAdminEmployees(getState()).map(({ id }) => id);
    const chat: Chat = {
      id: chatId,
      type: TASK_CHAT,
      users: removeDuplicates([...people, ...admins, userId, owner]),
      metadata: { instructionType, scheduleId, jobId, instructionId: instructionId ?? chatId },
      messageCount: 0,
    };
    return { chat, schedule };
  };
}
