import type { Chat } from '@/domain/records/chat';
import type { RootState } from '@/store/rootReducer';
import { getChatInstruction } from '../chatKinds';

/** How many replies the task of a chat shows now. */
export function getReplies({ jobs, scheduling }: RootState, chat: Chat): number | undefined {
  const { jobId, scheduleId } = chat.metadata ?? {};
  const instruction = getChatInstruction(chat, scheduling.cache.get(scheduleId ?? ''), jobs.data[jobId ?? '']);
  return instruction && (instruction.replies ?? 0);
}
