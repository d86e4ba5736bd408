import { ServerValue } from 'firebase-admin/database';
import type { DocumentReference } from 'firebase-admin/firestore';
import { TASK_CHAT, TEAM_CHAT_ID } from '@/domain/constants';
import type { Chat, ChatMessage, TaskChatMetadata } from '@/domain/records/chat';
import type { Instruction } from '@/domain/records/instruction';
import { isKey } from '../shared/callers';
import { readRecord } from '../companies/records';
import { collection, database, firestore } from '../shared/firebase';
import { settle } from '../shared/turns';

export const chatDocument = (pin: string, chatId: string): DocumentReference<Chat> =>
  chatId === TEAM_CHAT_ID ? collection<Chat>('Bulletin').doc(pin) : collection<Chat>(`Chats/${pin}/Chat`).doc(chatId);

export const messagesOf = (pin: string, chatId: string) =>
  collection<ChatMessage>(`${chatDocument(pin, chatId).path}/Messages`);

/**
 * Two people may write at once, and the older message may be the later one to arrive. A message that was edited or
 * deleted must not show any more as it was.
 */
export async function showNewestMessage(pin: string, chatId: string, retracted?: ChatMessage): Promise<void> {
  const document = chatDocument(pin, chatId);
  await firestore.runTransaction(async (transaction) => {
    const chat = (await transaction.get(document)).data();
    const newest = await transaction.get(messagesOf(pin, chatId).orderBy('createdAt', 'desc').limit(1));
    const message = newest.docs[0]?.data();
    if (!chat) return;
    const shown = chat.lastMessage?.createdAt ?? 0;
    const isStale = shown === retracted?.createdAt;
    if (!message && isStale) transaction.update(document, { lastMessage: null });
    if (!message || (shown >= message.createdAt && !isStale)) return;
    // Members write messages themselves, and may leave fields out.
    const { messageType = 'text', messageData = null, createdAt, senderId = '' } = message;
    const lastMessage = { messageType, messageData, createdAt, senderId };
    const keepsPlace = chatId === TEAM_CHAT_ID || isStale;
    transaction.update(document, keepsPlace ? { lastMessage } : { lastMessage, updatedAt: createdAt });
  });
}

/** Shows at a task how many messages its chat has. */
export async function countReplies(pin: string, chatId: string, chat: Chat | undefined): Promise<void> {
  if (chat?.type !== TASK_CHAT || !chat.metadata) return;
  const { metadata } = chat;
  const list = instructionList(pin, metadata);
  if (!list) return;
  await settle(async () => {
    const replies = (await messagesOf(pin, chatId).count().get()).data().count;
    const stored = findInstruction(await readRecord(`${list.record}/${list.field}`), metadata.instructionId);
    if (!stored || (stored.replies ?? 0) === replies) return false;
    await database
      .ref(`${list.record}/${list.field}`)
      .transaction((instructions: Instruction[] | null) => withReplies(instructions, metadata.instructionId, replies));
    // Whoever saves the list meanwhile has to read it again.
    if (list.isSchedule) await renew(`${list.record}/updatedAt`);
    else await database.ref(`Turns/${pin}/jobs/${metadata.jobId}/count`).set(ServerValue.increment(1));
    return true;
  });
}

function instructionList(pin: string, { instructionType, scheduleId, jobId }: TaskChatMetadata) {
  const isSchedule = instructionType === 'schedule';
  const id = isSchedule ? scheduleId : jobId;
  if (!id || !isKey(id)) return undefined;
  return {
    record: `${isSchedule ? 'Schedules' : 'Jobs'}/${pin}/${id}`,
    field: isSchedule ? 'instructions' : 'notes',
    isSchedule,
  };
}

const findInstruction = (instructions: Instruction[] | null, id: string) =>
  Object.values(instructions ?? {}).find((instruction) => instruction.id === id);

function withReplies(instructions: Instruction[] | null, id: string, replies: number): Instruction[] | null {
  return instructions && Object.values(instructions).map((entry) => (entry.id === id ? { ...entry, replies } : entry));
}

/** Devices read a schedule again only when it is newer than their copy. A deleted one must stay away. */
async function renew(path: string): Promise<void> {
  await database.ref(path).transaction((stored: number | null) => stored && Math.max(Date.now(), stored + 1));
}
