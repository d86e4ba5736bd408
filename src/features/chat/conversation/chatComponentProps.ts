import type { DerivedValue } from 'react-native-reanimated';
import type { AvatarUser } from '@/components/people/Avatar';
import type { Chat, ChatMediaItem, ChatMessage, MessageType } from '@/domain/records/chat';
import type { Instruction } from '@/domain/records/instruction';

/** A stored message, or one that is still on its way. */
export type ShownMessage = ChatMessage & { pending?: boolean; isFailed?: boolean };

/** What the composer hands over; the screen gives it an id and a time. */
export interface TypedMessage {
  text: string;
}

/** A typed text, a failed message to send again, or (without messages) an uploaded recording. */
export type OnSend = (
  messages: [TypedMessage | ShownMessage] | null,
  messageType?: MessageType,
  media?: ChatMediaItem[],
) => void;

/** What is typed, where it has to outlive the view. */
export interface Draft {
  text: string;
  /** A sent message that is being edited, with its new text. */
  edited?: ShownMessage;
}

export type UserCache = Readonly<Record<string, AvatarUser>>;

/** The callbacks need not keep their identity. */
export interface ChatComponentProps {
  /** Newest first. */
  messages: readonly ShownMessage[];
  announcements: readonly ChatMessage[];
  chat: Chat | null;
  activeUser: { id: string };
  userCache: UserCache;
  /** Unknown before the first page has come. */
  isLastPage?: boolean;
  isLoading: boolean;
  /** This is the open chat. */
  isActive: boolean;
  openings?: number;
  draft?: Draft;
  /** How far the pane covers the screen, from 0 to 1. Without it the view is always in sight. */
  transition?: DerivedValue<number>;
  instruction?: Instruction | null;
  isEdit: boolean;
  selectedMessage: ShownMessage | null;
  announcementsModalVisible: boolean;
  onSend: OnSend;
  onEdit: (messages: [ShownMessage]) => Promise<void>;
  onMessageLongPress: (message: ShownMessage) => void;
  onReaction: (emoji: string, message: ShownMessage) => void;
  handlePickMedia: () => void;
  /** What was picked is still being read. */
  isReadingMedia: boolean;
  loadMoreMessages: () => void;
  /** The user reads older messages, with the newest out of view. */
  onAwayChange: (isAway: boolean) => void;
  cancelEditing: () => void;
  closeAnnouncements: () => void;
  showUsersModal: () => void;
  showTaskModal: () => void;
  onRequestClose: () => void;
}
