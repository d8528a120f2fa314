export const Users = {
  IGNORE_CHANNEL_MENTIONS_ON: "on",
  IGNORE_CHANNEL_MENTIONS_OFF: "off",
  /** Follow the user's own setting. */
  IGNORE_CHANNEL_MENTIONS_DEFAULT: "default",
} as const;
