export interface LocalNotification {
  message: string;
  userInfo: Record<string, unknown>;
}

export interface ScheduledNotification extends LocalNotification {
  /** In milliseconds since the epoch. */
  fireDate: number;
}

export interface DeliveredNotification {
  identifier: string;
  channel_id?: string;
}

export interface PushMessage {
  data: Record<string, string>;
  message?: string;
  /** Only notifications that the app posted itself have it. */
  userInfo?: Record<string, unknown>;
}

/** The notification that started the app. */
export interface LaunchNotification extends PushMessage {
  /** What the user has typed into it, instead of only pressing it. */
  reply?: string;
}

/** What the system writes beside notifications. */
export interface NotificationLabels {
  /** In its settings, where people choose how it tells of them. */
  name: string;
  /** Where one can be answered. */
  reply: string;
  placeholder: string;
}

export interface PushListener {
  onToken(token: string): void;
  onReceived(message: PushMessage): void;
  onOpened(message: PushMessage): void;
  /** The user has typed an answer into the notification. */
  onReplied(message: PushMessage, text: string): void;
}
