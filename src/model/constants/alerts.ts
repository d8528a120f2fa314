/**
 * Names three kinds of alert by literal strings.
 */
export const Alerts = {
  ALERT_NOTIFICATION: "notification",
  ALERT_DEVELOPER: "developer",
  ALERT_ERROR: "error",
} as const;
