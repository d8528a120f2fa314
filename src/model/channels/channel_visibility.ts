/*
 * Decides whether a conversation appears in the list. A check for its kind picks the preference
 * category, and the shared check then asks whether the user has the conversation shown at all. If
 * so, an unread one appears at once, and others appear unless they count as closed by disuse or by
 * the other user's deactivation. Times are in milliseconds and are compared with the clock at the
 * moment of the call, so the answer can change without new data.
 */
import type { PostsByChannel } from "@/model/channels/channel_order";
import {
  getUserIdFromChannelName,
  isDirectChannel,
  isFavoriteChannel,
  isGroupChannel,
  isUnreadChannel,
} from "@/model/channels/channel_utils";
import { Preferences } from "@/model/constants/preferences";
import { getPreferenceKey } from "@/model/preference_key";
import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import type { ServerConfig } from "@/model/types/general";
import type { PostRecord } from "@/model/types/posts";
import type { PreferenceMap } from "@/model/types/preferences";
import type { Profiles, UserRecord } from "@/model/types/users";

type Conversation = Pick<ChannelRecord, "id" | "last_post_at">;
type Post = Pick<PostRecord, "create_at"> | null | undefined;
/** The other user, or only their id while the profile isn't loaded. A group goes by its own id. */
type OtherUser = Pick<UserRecord, "id" | "delete_at"> | string;

const SEVEN_DAYS = 7 * 24 * 60 * 60 * 1000;

/**
 * Also taken as the choice of a user who has made none.
 */
const AFTER_SEVEN_DAYS = "after_seven_days";

function getValue(preferences: PreferenceMap, category: string, name: string): string | undefined {
  return preferences[getPreferenceKey(category, name)]?.value;
}

/**
 * Preferences hold times as text. A missing or unreadable one parses to NaN, which becomes 0 and
 * so counts as long ago.
 */
function getTime(preferences: PreferenceMap, category: string, channelId: string): number {
  return Number.parseInt(getValue(preferences, category, channelId) ?? "", 10) || 0;
}

/** Whether inactive conversations are hidden at all. */
export function closesUnusedConversations(config: ServerConfig): boolean {
  return config.CloseUnusedDirectMessages === "true";
}

/** Whether a conversation is hidden for lack of use, or because the other user was deactivated since. */
export function isAutoClosed(
  config: ServerConfig,
  preferences: PreferenceMap,
  channel: Conversation,
  lastActivityAt = 0,
  archivedAt = 0,
  currentChannelId = "",
): boolean {
  // Spares the common server the look-ups for each conversation.
  if (archivedAt === 0 && !closesUnusedConversations(config)) {
    // Going on would give the same: an archive time of 0 is not later than an open time of 0 or
    // more, and the last condition needs this setting too.
    return false;
  }
  const cutoff = Date.now() - SEVEN_DAYS;
  // A recent view keeps the conversation, even if the other user has been deactivated.
  if (getTime(preferences, Preferences.CATEGORY_CHANNEL_APPROXIMATE_VIEW_TIME, channel.id) > cutoff) {
    return false;
  }
  const openedAt = getTime(preferences, Preferences.CATEGORY_CHANNEL_OPEN_TIME, channel.id);
  // Deactivated at 500 and opened at 400, it closes; opened again at 600, it escapes this rule.
  // The current channel is spared here, but not from the rule of disuse below.
  if (channel.id !== currentChannelId && archivedAt > openedAt) {
    return true;
  }
  const choice =
    getValue(preferences, Preferences.CATEGORY_SIDEBAR_SETTINGS, "close_unused_direct_messages") ??
    AFTER_SEVEN_DAYS;
  // One recent sign of use or a favourite mark is enough to keep it. A missing last post time
  // counts as 0, thus as old.
  return (
    closesUnusedConversations(config) &&
    choice === AFTER_SEVEN_DAYS &&
    !isFavoriteChannel(preferences, channel.id) &&
    lastActivityAt <= cutoff &&
    openedAt <= cutoff &&
    (channel.last_post_at || 0) < cutoff
  );
}

/**
 * Shared as a tuple so that the checks for each kind can pass their arguments on unchanged; the
 * order matters.
 */
type Circumstances = [
  config: ServerConfig,
  preferences: PreferenceMap,
  channel: Conversation,
  lastPost?: Post,
  isUnread?: boolean,
  currentChannelId?: string,
];

function isConversationVisible(
  category: string,
  otherUser: OtherUser,
  ...[config, preferences, channel, lastPost, isUnread, currentChannelId]: Circumstances
): boolean {
  // With just an id nothing is known of a deactivation, so 0 stands for none.
  const other = typeof otherUser === "string" ? { id: otherUser, delete_at: 0 } : otherUser;
  // The preference comes first: without a "true" there, even an unread conversation stays hidden.
  return (
    getValue(preferences, category, other.id) === "true" &&
    (isUnread ||
      !isAutoClosed(config, preferences, channel, lastPost?.create_at, other.delete_at, currentChannelId))
  );
}

export const isDirectChannelVisible = (otherUser: OtherUser, ...circumstances: Circumstances): boolean =>
  isConversationVisible(Preferences.CATEGORY_DIRECT_CHANNEL_SHOW, otherUser, ...circumstances);

export const isOutsideChannelVisible = (otherUser: OtherUser, ...circumstances: Circumstances): boolean =>
  isConversationVisible(Preferences.CATEGORY_OUTSIDE_CHANNEL_SHOW, otherUser, ...circumstances);

export function isGroupChannelVisible(...circumstances: Circumstances): boolean {
  // The group's own id serves as the other user. Being a plain id, it brings no deactivation time,
  // so a group can close for disuse alone.
  const [, , group] = circumstances;
  return isConversationVisible(Preferences.CATEGORY_GROUP_CHANNEL_SHOW, group.id, ...circumstances);
}

export function isGroupOrDirectChannelVisible(
  channel: ChannelRecord,
  myMembers: Readonly<Record<string, ChannelMemberRecord>>,
  config: ServerConfig,
  preferences: PreferenceMap,
  currentUserId: string,
  profiles: Profiles,
  lastPosts: PostsByChannel,
): boolean {
  const lastPost = lastPosts[channel.id];
  const isUnread = isUnreadChannel(myMembers, channel);
  if (isGroupChannel(channel)) {
    return isGroupChannelVisible(config, preferences, channel, lastPost, isUnread);
  }
  const otherId = getUserIdFromChannelName(currentUserId, channel.name);
  // Until the profile is loaded the id stands in for it, which is enough to find the preference.
  return (
    isDirectChannel(channel) &&
    isDirectChannelVisible(profiles[otherId] ?? otherId, config, preferences, channel, lastPost, isUnread)
  );
}
