import { ChatTypes } from '@/domain/constants';
import type { Chat, TaskChatMetadata } from '@/domain/records/chat';
import type { Instruction } from '@/domain/records/instruction';
import { ActionTypes } from './actionTypes';

interface MessageAction {
  type: typeof ActionTypes.ADD_MESSAGE_SUCCESS | typeof ActionTypes.DELETE_MESSAGE_SUCCESS;
  chat: Chat;
  repliesBefore?: number;
}

/** The job note or schedule instruction whose task chat a message was sent in or deleted from. */
export function findReplyTarget(
  { chat }: MessageAction,
  instructionType: TaskChatMetadata['instructionType'],
): TaskChatMetadata | undefined {
  const { type, metadata } = chat;
  return type === ChatTypes.TASK && metadata?.instructionType === instructionType ? metadata : undefined;
}

/** The record with one reply more or less; the same record when it lacks the instruction or the server's count came first. */
export function countReply<
  Field extends 'notes' | 'instructions',
  T extends { [field in Field]?: Instruction[] | null },
>(record: T, field: Field, instructionId: string, action: MessageAction): T {
  const list = record[field];
  if (!list?.some(({ id, replies }) => id === instructionId && (replies ?? 0) === action.repliesBefore)) return record;
  const change = action.type === ActionTypes.ADD_MESSAGE_SUCCESS ? 1 : -1;
  const counted = list.map((instruction) =>
    instruction.id === instructionId
      ? { ...instruction, replies: Math.max(0, (instruction.replies ?? 0) + change) }
      : instruction,
  );
  return { ...record, [field]: counted };
}
