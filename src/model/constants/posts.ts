const POST_TYPES = {
  CHANNEL_DELETED: "system_channel_deleted",
  DISPLAYNAME_CHANGE: "system_displayname_change",
  CONVERT_CHANNEL: "system_convert_channel",
  EPHEMERAL: "system_ephemeral",
  EPHEMERAL_ADD_TO_CHANNEL: "system_ephemeral_add_to_channel",
  HEADER_CHANGE: "system_header_change",
  PURPOSE_CHANGE: "system_purpose_change",
  JOIN_LEAVE: "system_join_leave",
  JOIN_CHANNEL: "system_join_channel",
  LEAVE_CHANNEL: "system_leave_channel",
  ADD_REMOVE: "system_add_remove",
  ADD_TO_CHANNEL: "system_add_to_channel",
  REMOVE_FROM_CHANNEL: "system_remove_from_channel",
  JOIN_TEAM: "system_join_team",
  LEAVE_TEAM: "system_leave_team",
  ADD_TO_TEAM: "system_add_to_team",
  REMOVE_FROM_TEAM: "system_remove_from_team",
  COMBINED_USER_ACTIVITY: "system_combined_user_activity",
  ME: "me",
  ADD_BOT_TEAMS_CHANNELS: "add_bot_teams_channels",
} as const;

/** Posts that a post list sums up in one row. */
const USER_ACTIVITY_POST_TYPES: readonly string[] = [
  POST_TYPES.ADD_TO_CHANNEL,
  POST_TYPES.JOIN_CHANNEL,
  POST_TYPES.LEAVE_CHANNEL,
  POST_TYPES.REMOVE_FROM_CHANNEL,
  POST_TYPES.ADD_TO_TEAM,
  POST_TYPES.JOIN_TEAM,
  POST_TYPES.LEAVE_TEAM,
  POST_TYPES.REMOVE_FROM_TEAM,
];

/** Posts whose arrival leaves a channel as read or unread as it was. */
const IGNORE_POST_TYPES: readonly string[] = [
  ...USER_ACTIVITY_POST_TYPES,
  POST_TYPES.ADD_REMOVE,
  POST_TYPES.JOIN_LEAVE,
  POST_TYPES.CHANNEL_DELETED,
];

export const Posts = {
  POST_CHUNK_SIZE: 60,
  POST_DELETED: "DELETED",
  SYSTEM_MESSAGE_PREFIX: "system_",
  SYSTEM_AUTO_RESPONDER: "system_auto_responder",
  POST_TYPES,
  MESSAGE_TYPES: { POST: "post", COMMENT: "comment" },
  MAX_PREV_MSGS: 100,
  /** The longest gap in milliseconds between two posts of one user under one header. */
  POST_COLLAPSE_TIMEOUT: 300_000,
  IGNORE_POST_TYPES,
  USER_ACTIVITY_POST_TYPES,
} as const;
