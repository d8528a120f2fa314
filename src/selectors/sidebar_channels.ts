/*
 * Decides which channels the sidebar may show and prepares the list for each section. Ids of the
 * current team and of the conversations are turned into records by getSidebarChannels, and the
 * section selectors filter these by membership, preferences and visibility before completing the
 * names of conversations. That shared list stays the same while only counters change, which spares
 * the lookups and filters built on it. What is unread needs those counters, so getUnreadChannelIds
 * and getConversationsWithNews read the full records instead.
 */
import { createSelector } from "reselect";
import type { PostsByChannel } from "@/model/channels/channel_order";
import {
  completeDirectChannelDisplayName,
  getDirectChannelName,
  getUserIdFromChannelName,
  isChannelMuted,
  isDirectChannel,
  isGroupChannel,
  isOpenChannel,
  isPrivateChannel,
} from "@/model/channels/channel_utils";
import {
  closesUnusedConversations,
  isAutoClosed,
  isDirectChannelVisible,
  isGroupChannelVisible,
} from "@/model/channels/channel_visibility";
import type { ChannelRecord } from "@/model/types/channels";
import {
  getAllChannels,
  getChannelsInTeam,
  getCurrentChannelId,
  getCurrentTeamId,
  getCurrentUser,
  getCurrentUserId,
  getMyChannelMemberships,
  getUsers,
} from "@/selectors/common";
import { getConfig } from "@/selectors/general";
import { createIdsSelector } from "@/selectors/memoize";
import { getLastPostPerChannel } from "@/selectors/posts";
import {
  getFavoritesPreferences,
  getMyPreferences,
  getTeammateNameDisplaySetting,
  getVisibleGroupIds,
  getVisibleOutsideIds,
  getVisibleTeammate,
} from "@/selectors/preferences";
import type { StoreState } from "@/state/types/store";

/** What the sidebar shows and sorts by. It leaves out the counters, which change with every post. */
export type SidebarChannel = Pick<
  ChannelRecord,
  "id" | "type" | "name" | "display_name" | "delete_at" | "last_post_at"
>;

/** A channel that stays among the unread ones although it was read. */
export type KeptChannel = { id: string } | null;

/**
 * Shared, so that selectors that get it in place of real posts see an unchanged input.
 */
export const NO_POSTS: PostsByChannel = {};

const NO_IDS: ReadonlySet<string> = new Set();

/** Conversations belong to no team. */
export const getDirectChannelsSet = (state: StoreState) => getChannelsInTeam(state)[""] ?? NO_IDS;

export const getAllDirectChannelIds = createIdsSelector([getDirectChannelsSet], (ids) => [...ids]);

/**
 * Without a current team, or if there is no entry for it, the list is empty and
 * getChannelIdsForCurrentTeam holds the conversations alone.
 */
export const getChannelIdsInCurrentTeam = createIdsSelector(
  [getCurrentTeamId, getChannelsInTeam],
  (teamId, channelsInTeam) => [...((teamId && channelsInTeam[teamId]) || NO_IDS)],
);

export const getChannelIdsForCurrentTeam = createIdsSelector(
  [getChannelIdsInCurrentTeam, getAllDirectChannelIds],
  (teamIds, directIds) => [...teamIds, ...directIds],
);

export const getUnreadChannelIds = createIdsSelector(
  [
    getChannelIdsForCurrentTeam,
    getAllChannels,
    getMyChannelMemberships,
    (_state: StoreState, kept?: KeptChannel) => kept?.id,
  ],
  (ids, channels, members, keptId) => {
    // Ids without a loaded channel or without a membership are never unread by themselves.
    const unreadIds = ids.filter((id) => {
      const channel = channels[id];
      const member = members[id];
      if (!channel || !member) {
        return false;
      }
      // A mention counts even in a muted channel, other posts don't. With 12 posts in total and 10
      // read, a muted channel is unread only if mention_count is above 0.
      const hasNewPosts = channel.total_msg_count > member.msg_count;
      return member.mention_count > 0 || (hasNewPosts && member.notify_props && !isChannelMuted(member));
    });
    // The kept id goes to the end, and only if it isn't there yet. It isn't checked against the
    // team or the loaded channels, which is left to getUnreadChannels.
    return keptId && !unreadIds.includes(keptId) ? [...unreadIds, keptId] : unreadIds;
  },
);

/**
 * Must cover every field of SidebarChannel. If a field is added there but not here, a change to it
 * alone won't get past getSidebarChannels.
 */
function isSameChannel(a: SidebarChannel, b: SidebarChannel | undefined): boolean {
  return (
    a === b ||
    (a.id === b?.id &&
      a.type === b.type &&
      a.name === b.name &&
      a.display_name === b.display_name &&
      a.delete_at === b.delete_at &&
      a.last_post_at === b.last_post_at)
  );
}

/**
 * Compares by position, so a new order counts as a change. If all is equal, the earlier list is
 * returned, and its records may carry outdated counters. The type SidebarChannel keeps these out
 * of reach.
 */
function hasSameChannels(a: readonly SidebarChannel[], b: readonly SidebarChannel[]): boolean {
  return a.length === b.length && a.every((channel, index) => isSameChannel(channel, b[index]));
}

/** The very same list until something changes that the sidebar shows or sorts by, which spares all that follows. */
export const getSidebarChannels = createSelector(
  [getChannelIdsForCurrentTeam, getAllChannels, (state: StoreState) => Boolean(getCurrentUser(state))],
  (ids, channels, isSignedIn): readonly SidebarChannel[] =>
    isSignedIn ? ids.flatMap((id) => channels[id] ?? []) : [],
  { memoizeOptions: { resultEqualityCheck: hasSameChannels } },
);

/**
 * Knows only the current team's channels and the conversations. An id from another team isn't
 * found here.
 */
const getChannelById = createSelector(
  [getSidebarChannels],
  (channels) => new Map(channels.map((channel) => [channel.id, channel])),
);

/**
 * If two channels share a name, the later one wins. Conversations come after the team's channels,
 * so they take precedence.
 */
const getChannelByName = createSelector(
  [getSidebarChannels],
  (channels) => new Map(channels.map((channel) => [channel.name, channel])),
);

/**
 * Gives a function that stays the same until the user, the profiles or the display setting change.
 * Selectors that take it as an input rerun only then on its account.
 */
const getCompleteName = createSelector(
  [getCurrentUserId, getUsers, getTeammateNameDisplaySetting],
  (currentUserId, profiles, teammateNameDisplay) => (channel: SidebarChannel) =>
    completeDirectChannelDisplayName(currentUserId, profiles, teammateNameDisplay, channel),
);

/** Among unread and favorite channels an outside conversation keeps the name that is stored. */
const getCompleteInnerName = createSelector(
  [getCompleteName],
  (completeName) => (channel: SidebarChannel) =>
    isDirectChannel(channel) || isGroupChannel(channel) ? completeName(channel) : channel,
);

/**
 * The kept record is used only for its own id and only if the sidebar's channels lack it. Ids
 * without a record fall out, and so do archived channels, even the kept one.
 */
export const getUnreadChannels = createSelector(
  [
    getUnreadChannelIds,
    getChannelById,
    // It may belong to another team.
    (state: StoreState, kept?: KeptChannel): SidebarChannel | undefined =>
      kept ? getAllChannels(state)[kept.id] : undefined,
    getCompleteInnerName,
  ],
  (ids, channels, kept, completeName) =>
    ids
      .flatMap((id) => channels.get(id) ?? (kept?.id === id ? kept : []))
      .filter((channel) => channel.delete_at === 0)
      .map(completeName),
);

/** Whether a conversation can be seen, the favorite ones being spared the rule against unused ones. */
const getIsFavoriteShown = createSelector(
  [getConfig, getMyPreferences, getCurrentChannelId, getCurrentUserId, getUsers],
  (config, preferences, currentChannelId, currentUserId, profiles) => (channel: SidebarChannel) => {
    // An archived favorite stays only as long as it is the open channel.
    if (channel.delete_at !== 0 && channel.id !== currentChannelId) {
      return false;
    }
    if (isGroupChannel(channel)) {
      return isGroupChannelVisible(config, preferences, channel);
    }
    // A direct conversation is hidden while the teammate's profile isn't loaded. Channels that are
    // neither group nor direct pass without regard to the teammate.
    const teammate = profiles[getUserIdFromChannelName(currentUserId, channel.name)];
    return (
      !isDirectChannel(channel) ||
      (teammate !== undefined &&
        isDirectChannelVisible(teammate, config, preferences, channel, null, false, currentChannelId))
    );
  },
);

/**
 * Follows the order of the preferences. A favorite is dropped if the user isn't a member or if it
 * isn't among the sidebar's channels.
 */
export const getFavoriteChannels = createSelector(
  [
    getFavoritesPreferences,
    getChannelById,
    getMyChannelMemberships,
    getIsFavoriteShown,
    getCompleteInnerName,
  ],
  (ids, channels, members, isShown, completeName) =>
    ids
      .flatMap((id) => (members[id] && channels.get(id)) || [])
      .filter(isShown)
      .map(completeName),
);

/**
 * Each call makes a selector with its own cache, so public and private channels don't push out
 * each other's results.
 */
function makeGetJoinedChannels(isWanted: (channel: SidebarChannel) => boolean) {
  return createIdsSelector([getSidebarChannels, getMyChannelMemberships], (channels, members) =>
    channels.filter((channel) => isWanted(channel) && members[channel.id]),
  );
}

export const getPublicChannels = makeGetJoinedChannels(isOpenChannel);
export const getPrivateChannels = makeGetJoinedChannels(isPrivateChannel);

/** The posts matter only where unused conversations are hidden. */
const getPostsForClosing = (state: StoreState): PostsByChannel =>
  closesUnusedConversations(getConfig(state)) ? getLastPostPerChannel(state) : NO_POSTS;

/**
 * The default for archivedAt also covers a teammate whose profile is missing, as the undefined
 * that getShownDirects then passes becomes 0.
 */
const getIsOpen = createSelector(
  [getConfig, getMyPreferences, getPostsForClosing, getCurrentChannelId],
  (config, preferences, lastPosts, currentChannelId) =>
    (channel: SidebarChannel, archivedAt = 0) =>
      !isAutoClosed(
        config,
        preferences,
        channel,
        lastPosts[channel.id]?.create_at,
        archivedAt,
        currentChannelId,
      ),
);

/**
 * The arrow function around isOpen is needed: filter would otherwise pass the index as archivedAt.
 */
const getShownGroups = createIdsSelector(
  [getVisibleGroupIds, getChannelById, getIsOpen],
  (ids, channels, isOpen) => ids.flatMap((id) => channels.get(id) ?? []).filter((channel) => isOpen(channel)),
);

const getShownDirects = createIdsSelector(
  [getVisibleTeammate, getChannelByName, getCurrentUserId, getUsers, getIsOpen],
  (teammateIds, channels, currentUserId, profiles, isOpen) =>
    teammateIds.flatMap((teammateId) => {
      // The preferences name only the teammate, so the conversation is found by the name made from
      // both user ids. If it isn't loaded, nothing is shown for that teammate.
      const channel = channels.get(getDirectChannelName(currentUserId, teammateId));
      return channel && isDirectChannel(channel) && isOpen(channel, profiles[teammateId]?.delete_at)
        ? channel
        : [];
    }),
);

/**
 * Groups and direct conversations mix only later, when makeSort orders them.
 */
export const getDirectChannels = createSelector(
  [getShownGroups, getShownDirects, getCompleteName],
  (groups, directs, completeName) => [...groups, ...directs].map(completeName),
);

/** Where something waits for the user: in a direct conversation that is a mention, in a group any post. */
export function getConversationsWithNews(state: StoreState): ChannelRecord[] {
  // Looks through the channels of all teams, not just the sidebar's, and builds a new array on
  // each call.
  const members = getMyChannelMemberships(state);
  return Object.values(getAllChannels(state)).filter((channel) => {
    const member = members[channel.id];
    const isGroup = isGroupChannel(channel);
    if (!member || !(isGroup || isDirectChannel(channel))) {
      return false;
    }
    // With 7 posts in total and 5 read, a group is listed but a direct conversation isn't, unless
    // it has a mention. Muting plays no part.
    return member.mention_count > 0 || (isGroup && member.msg_count < channel.total_msg_count);
  });
}

/**
 * Turns each id into a conversation name and looks that up. Ids without a loaded channel are
 * skipped.
 */
export const getAllOutsideChannels = createSelector(
  [getVisibleOutsideIds, getChannelByName, getCurrentUserId, getCompleteName],
  (otherIds, channels, currentUserId, completeName) =>
    otherIds
      .flatMap((otherId) => channels.get(getDirectChannelName(currentUserId, otherId)) ?? [])
      .map(completeName),
);

export const getOutsideChannels = createSelector(
  [getAllOutsideChannels, getFavoriteChannels],
  (channels, favorites) => {
    // Compares ids, since the two lists complete names by different rules and may hold different
    // objects. A favorite that getFavoriteChannels dropped stays in this list.
    const favoriteIds = new Set(favorites.map((channel) => channel.id));
    return channels.filter((channel) => !favoriteIds.has(channel.id));
  },
);
