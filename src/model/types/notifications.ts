/** What the screens learn of a notification that has come from the server or was opened. */
export interface OpenedNotification {
  data: Record<string, string>;
  message?: string;
  /** The app has posted it itself, and it leads nowhere. */
  localNotification?: boolean;
}
