/** When a channel counts as unread, and when it notifies. */
export const NotificationLevels = {
  DEFAULT: "default",
  ALL: "all",
  MENTION: "mention",
  NONE: "none",
} as const;

export const SidebarSectionTypes = {
  UNREADS: "unreads",
  FAVORITE: "favorite",
  PUBLIC: "public",
  PRIVATE: "private",
  DIRECT: "direct",
  OUTSIDE: "external",
  RECENT_ACTIVITY: "recent",
  ALPHA: "alpha",
} as const;

export const ViewTypes = {
  /** Kinds of single sign-on. */
  GITLAB: "GITLAB",
  OFFICE365: "OFFICE365",
  SAML: "SAML",

  /** How many posts a list shows at first, and adds each time it grows. */
  POST_VISIBILITY_CHUNK_SIZE: 15,
  /** A feature switch is the preference of this prefix and the feature's name. */
  FEATURE_TOGGLE_PREFIX: "feature_enabled_",
  EMBED_PREVIEW: "embed_preview",
  LINK_PREVIEW_DISPLAY: "link_previews",
  MIN_CHANNELNAME_LENGTH: 2,
  MAX_CHANNELNAME_LENGTH: 22,
  ANDROID_TOP_LANDSCAPE: 46,
  ANDROID_TOP_PORTRAIT: 56,
  IOS_TOP_LANDSCAPE: 32,
  IOS_TOP_PORTRAIT: 64,
  IOSX_TOP_PORTRAIT: 88,
  STATUS_BAR_HEIGHT: 20,
  PROFILE_PICTURE_SIZE: 32,
  DATA_SOURCE_USERS: "users",
  DATA_SOURCE_CHANNELS: "channels",
  NotificationLevels,
  SidebarSectionTypes,
} as const;

export type SsoType = (typeof ViewTypes)["GITLAB" | "SAML" | "OFFICE365"];
