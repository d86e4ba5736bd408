export type MessageType = 'text' | 'image' | 'video' | 'audio';

/** A conversation. The team chat only has `id`, an empty `users` and `lastMessage`. */
export interface Chat {
  id: string;
  users: string[];
  /** Given by renaming; otherwise the members' names are shown. */
  name?: string;
  /** Only on task chats. */
  type?: 'task_chat';
  metadata?: TaskChatMetadata;
  lastMessage?: LastMessage | null;
  messageCount?: number;
  createdAt?: number;
  /** Time of the last send. */
  updatedAt?: number;
}

/** The job note or schedule instruction that a task chat belongs to. */
export interface TaskChatMetadata {
  instructionType: 'job' | 'schedule';
  scheduleId: string | null;
  jobId: string | null;
  instructionId: string;
}

export interface LastMessage {
  messageType: MessageType;
  /** Null for media messages. */
  messageData: string | null;
  createdAt: number;
  senderId: string;
}

export interface ChatMessage {
  id: string;
  chatId: string;
  senderId: string;
  createdAt: number;
  messageType: MessageType;
  /** The chat's members at sending; absent in the team chat. */
  users?: string[];
  /** The text of a text message. */
  messageData?: string | null;
  messageMedia?: ChatMediaItem[] | null;
  /** Members other than the sender who have seen it. */
  readBy?: string[];
  reactions?: MessageReactions | null;
  isEdited?: boolean;
  isAnnouncement?: boolean;
  announcementCreated?: number;
  /** Who announced it. */
  createdBy?: string;
}

/** A message that the database has not confirmed. */
export interface PendingChatMessage extends ChatMessage {
  pending: true;
  /** The write failed, or the database turned out not to have the message. */
  isFailed?: boolean;
}

export type ChatMediaItem = ChatPicture | ChatRecording;

export interface ChatPicture extends StoredMedia {
  type: 'image' | 'video';
  width: number;
  height: number;
}

export interface ChatRecording extends StoredMedia {
  type: 'audio';
  /** "mm:ss". */
  duration: string;
  /** Loudness over time: whole decibels joined by ".". */
  metering: string;
  name: string;
  ext: string;
}

/** By emoji. */
export type MessageReactions = Record<string, MessageReaction>;

export interface MessageReaction {
  /** When the first member chose the emoji. */
  createdAt: number;
  userIds: string[];
}

interface StoredMedia {
  /** Download address, or the device's before the upload. */
  uri: string;
  /** Null before the upload. */
  storagePath?: string | null;
  /** Not uploaded yet. */
  local?: boolean;
}
