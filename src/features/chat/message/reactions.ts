import type { MessageReactions } from '@/domain/records/chat';

export interface Reaction {
  emoji: string;
  userIds: string[];
}

/** Oldest first. Every member writes these, so an entry may be of any shape. */
export const listReactions = (reactions: MessageReactions | null | undefined): Reaction[] =>
  Object.entries(reactions ?? {})
    .filter(([, reaction]) => Array.isArray(reaction?.userIds))
    .sort(([, a], [, b]) => a.createdAt - b.createdAt)
    .map(([emoji, { userIds }]) => ({ emoji, userIds }));
