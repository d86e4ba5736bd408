import type { LinkMessageTypes } from '../constants';

/** A notice written by the server for members of a company. */
export interface Notification {
  id: string;
  title: string;
  body: string;
  timestamp: number;
  data: PushMessageData;
  /** PIN of the company. */
  company: string;
  /** The chat message that it tells of. */
  messageId?: string;
  /** Who still holds the notice. */
  userIds: string[];
  /** True while that user has not read it. */
  unreadUsers?: Record<string, boolean>;
  /** Older notices: the unread flag, read where `unreadUsers` is absent. */
  unread?: boolean;
}

/** The data of every push and local notification. */
export interface PushMessageData {
  type?: LinkMessageTypes;
  companyPin?: string;
  chatId?: string;
  workDayId?: string;
  scheduleId?: string;
  jobId?: string;
  /** "YYYY-MM-DD" to which the opened screen moves. */
  date?: string;
  id?: string;
  /** A push that the app showed again while it was in front. */
  localNotification?: boolean | string;
  /** Silent message of the attribution service. */
  'af-uinstall-tracking'?: boolean | string;
}

/** Per kind of push, the members who want it. */
export interface PushSettings {
  /** Notes are added to a work day. */
  notes: string[];
  taskCompleted: string[];
  /** Employees clock out or add work days. */
  workDaySubmit: string[];
  clockIn: string[];
}

/** One user's view of `PushSettings`. */
export type UserPushSettings = Record<keyof PushSettings, boolean>;
