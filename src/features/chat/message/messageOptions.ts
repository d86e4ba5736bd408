import { type SvgId, SvgIds } from '@/components/icons/ids';
import type { ChatMessage } from '@/domain/records/chat';

export type MessageOption = 'listReactions' | 'announcement' | 'unPin' | 'edit' | 'copy' | 'delete';

interface OptionRow {
  value: MessageOption;
  text: string;
  icon: SvgId;
  shouldDisplay: (message: ChatMessage, isOwn: boolean) => boolean;
}

const rows: OptionRow[] = [
  {
    value: 'listReactions',
    text: 'See who reacted',
    icon: SvgIds.emoji,
    shouldDisplay: ({ reactions }) => !!reactions,
  },
  {
    value: 'announcement',
    text: 'Mark as announcement',
    icon: SvgIds.announcement,
    shouldDisplay: ({ isAnnouncement }) => !isAnnouncement,
  },
  {
    value: 'unPin',
    text: 'Remove from announcements',
    icon: SvgIds.announcement,
    shouldDisplay: ({ isAnnouncement }) => !!isAnnouncement,
  },
  {
    value: 'edit',
    text: 'Edit Message',
    icon: SvgIds.edit,
    shouldDisplay: ({ messageType }, isOwn) => isOwn && messageType === 'text',
  },
  { value: 'copy', text: 'Copy text', icon: SvgIds.copy, shouldDisplay: ({ messageType }) => messageType === 'text' },
  { value: 'delete', text: 'Delete Message', icon: SvgIds.trash, shouldDisplay: (_message, isOwn) => isOwn },
];

/** What a member can do with a message. */
export const messageOptions = (message: ChatMessage, userId: string): OptionRow[] =>
  rows.filter(({ shouldDisplay }) => shouldDisplay(message, message.senderId === userId));
