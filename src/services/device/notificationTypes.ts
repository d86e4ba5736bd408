import type { Stop } from '../listeners/listenersManager';

/** A push as Firebase Cloud Messaging hands it over. */
export interface RemoteMessage {
  messageId?: string;
  notification?: { title?: string; body?: string };
  data?: Record<string, unknown>;
}

export interface PushService {
  getToken(): Promise<string>;
  /** Ends all pushes to this device until a new token is asked for. Needs a connection, and no sign-in. */
  deleteToken(): Promise<void>;
  onTokenRefresh(listener: (token: string) => void): Stop;
  /** The push whose tap launched the app. */
  getInitialMessage(): Promise<RemoteMessage | null>;
  /** Pushes that arrive while the app is in front: the system does not show those. */
  onMessage(listener: (message: RemoteMessage) => void): Stop;
  /** Pushes tapped while the app was in the background. */
  onOpened(listener: (message: RemoteMessage) => void): Stop;
}

/** A notification that the system shows, or has shown. */
export interface DeviceNotification {
  id: string;
  title: string;
  message: string;
  data: Record<string, unknown>;
  /** False for a push that the system showed by itself. */
  isLocal: boolean;
}
