import type { Chat } from '@/domain/records/chat';
import { getChatMembersName } from '@/domain/utils/format';
import { t } from '@/i18n';
import type { RootState } from '@/store/rootReducer';
import { getActiveUser, getJobs, makeUserCache } from '@/store/selectors';
import { getChatInstruction, isGroupChat, isJobTaskChat, isTaskChat } from '../chatKinds';

/** The other one of a direct chat, if the company still knows them. */
export function selectChatPartner(state: RootState, chat: Chat) {
  const id = chat.users.find((user) => user !== getActiveUser(state)?.id);
  return id === undefined ? undefined : makeUserCache(state)[id];
}

/** What a chat is called in the list. */
export function selectChatTitle(state: RootState, chat: Chat): string {
  if (chat.name) return chat.name;
  if (isTaskChat(chat)) return taskTitle(state, chat);
  if (!isGroupChat(chat)) return selectChatPartner(state, chat)?.name ?? 'User';
  return getChatMembersName(chat.users, makeUserCache(state), { id: getActiveUser(state)?.id ?? '' });
}

function taskTitle(state: RootState, chat: Chat): string {
  const schedule = state.scheduling.cache.get(chat.metadata?.scheduleId ?? '');
  const instruction = getChatInstruction(chat, schedule, getJobs(state)[chat.metadata?.jobId ?? '']);
  const kind = t(isJobTaskChat(chat) ? 'common:job_task' : 'common:schedule_task');
  return instruction ? instruction.text || kind : `${kind} (${t('common:deleted')})`;
}
