export interface LocalNotification {
  id: string;
  title?: string;
  message: string;
  /** Comes back when the notification is tapped. */
  data: Record<string, unknown>;
  /** When it shows, in ms since the epoch; at once without it. */
  date?: number;
  /** Android tints the small icon with it. */
  color?: string;
}
