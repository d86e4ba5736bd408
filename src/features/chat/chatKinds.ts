import { ChatTypes, TEAM_CHAT_ID } from '@/domain/constants';
import type { Chat } from '@/domain/records/chat';
import type { Instruction } from '@/domain/records/instruction';
import type { Job } from '@/domain/records/job';
import type { Schedule } from '@/domain/records/schedule';

type MaybeChat = Chat | null | undefined;

export const isTeamChat = (chat: MaybeChat) => chat?.id === TEAM_CHAT_ID;

/** By the number of members alone: a task chat of three counts too. */
export const isGroupChat = (chat: MaybeChat) => (chat?.users?.length ?? 0) > 2;

export const isTaskChat = (chat: MaybeChat) => chat?.type === 'task_chat';

export const isJobTaskChat = (chat: MaybeChat) => chat?.metadata?.instructionType === 'job';

export function getChatType(chat: Chat) {
  if (isTeamChat(chat)) return ChatTypes.TEAM;
  if (isTaskChat(chat)) return ChatTypes.TASK;
  return isGroupChat(chat) ? ChatTypes.GROUP : ChatTypes.DM;
}

/** The job note or schedule instruction that a task chat is about. */
export function getChatInstruction(
  chat: MaybeChat,
  schedule: Schedule | null | undefined,
  job: Job | null | undefined,
): Instruction | undefined {
  if (!chat || !isTaskChat(chat)) return undefined;
  const ofSchedule = chat.metadata?.instructionType === 'schedule' ? schedule?.instructions : undefined;
  return (ofSchedule ?? job?.notes)?.find(({ id }) => id === chat.id);
}
