// Constants that no screen needs yet.

export const Alerts = {
  ALERT_NOTIFICATION: "notification",
  ALERT_DEVELOPER: "developer",
  ALERT_ERROR: "error",
} as const;

/** What a group of users can be linked to. */
export const Groups = { SYNCABLE_TYPE_TEAM: "team", SYNCABLE_TYPE_CHANNEL: "channel" } as const;

export const ListTypes = {
  VISIBILITY_CONFIG_DEFAULTS: {
    viewAreaCoveragePercentThreshold: 3,
    waitForInteraction: false,
  },
  VISIBILITY_SCROLL_DOWN: "down",
  VISIBILITY_SCROLL_UP: "up",
} as const;

/** What the user has answered to a request for the camera, the photos and the like. */
export const PermissionTypes = {
  AUTHORIZED: "authorized",
  DENIED: "denied",
  UNDETERMINED: "undetermined",
} as const;

export const Teams = { TEAM_TYPE_OPEN: "O", TEAM_TYPE_INVITE: "I" } as const;

export const Users = {
  IGNORE_CHANNEL_MENTIONS_ON: "on",
  IGNORE_CHANNEL_MENTIONS_OFF: "off",
  /** Follow the user's own setting. */
  IGNORE_CHANNEL_MENTIONS_DEFAULT: "default",
} as const;
