import type { SentMessage } from '../../actions/chat';

/** Newest first: messages of one chat that the database has not confirmed. */
type PendingList = SentMessage[];

/** A message that is there already changes in its place. */
export function addMessage(pending: PendingList, message: SentMessage): PendingList {
  return pending.some(({ id }) => id === message.id) ? replaceMessage(pending, message) : [message, ...pending];
}

/** Never adds: a failure may come after the confirmation. */
export function replaceMessage(pending: PendingList, message: SentMessage): PendingList {
  return pending.map((kept) => (kept.id === message.id ? message : kept));
}

export function removeMessage(pending: PendingList, message: SentMessage): PendingList {
  return pending.filter(({ id }) => id !== message.id);
}

/** Drops what the database turned out to have. What was added since it was asked stays as it is. */
export function reconcileMessages(pending: PendingList, answers: readonly SentMessage[]): PendingList {
  const byId = new Map(answers.map((answer) => [answer.id, answer]));
  return pending.flatMap((message) => {
    const answer = byId.get(message.id);
    if (!answer) return message;
    return answer.isFailed ? answer : [];
  });
}
