// Ways to read the state that no screen needs yet.

import { createSelector } from "reselect";
import { sortChannelsByDisplayName } from "@/model/channels/channel_order";
import {
  type CompletedChannel,
  completeDirectChannelDisplayName,
  isDefault,
  isDirectChannel,
  isFavoriteChannel,
  isGroupChannel,
} from "@/model/channels/channel_utils";
import { isGroupOrDirectChannelVisible } from "@/model/channels/channel_visibility";
import { Permissions } from "@/model/constants/permissions";
import { makeShowOption } from "@/selectors/channel_permissions";
import {
  getChannelsInCurrentTeam,
  getComplete,
  getCurrentChannel,
  getMyChannelMember,
  isChannelReadOnly,
  MEMBER_PERMISSIONS,
} from "@/selectors/channels";
import {
  getAllChannels,
  getCurrentChannelId,
  getCurrentTeamId,
  getCurrentUserId,
  getCurrentUserLocale,
  getMyChannelMemberships,
  getUsers,
} from "@/selectors/common";
import {
  type DisplayableChannelLists,
  type ListArguments,
  listChannels,
  makeGetLists,
  splitByType,
} from "@/selectors/displayable_channels";
import { getConfig } from "@/selectors/general";
import { createIdsSelector } from "@/selectors/memoize";
import { getLastPostPerChannel } from "@/selectors/posts";
import { getMyPreferences, getTeammateNameDisplaySetting } from "@/selectors/preferences";
import { haveIChannelPermission } from "@/selectors/roles";
import {
  getDirectChannelIds,
  getFavoriteChannelIds,
  getNothing,
  getPrivateChannelIds,
  getPublicChannelIds,
  getSortedUnreadChannelIds,
  makeGetRest,
} from "@/selectors/sidebar";
import { getAllDirectChannelIds, getOutsideChannels, type KeptChannel } from "@/selectors/sidebar_channels";
import { getUserIdsInChannels } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";
import { findKeys } from "@/utils/large_record";

export const getChannelMembersInChannels = (state: StoreState) => state.entities.channels.membersInChannel;

/**
 * Undefined when nothing is held for the current channel.
 */
export const getMembersInCurrentChannel = (state: StoreState) =>
  getChannelMembersInChannels(state)[getCurrentChannelId(state)];

/** All conversations: direct, group and outside ones. */
export const getAllDirectChannels = createSelector(
  [getAllDirectChannelIds, getAllChannels, getComplete],
  (ids, channels, complete) => ids.flatMap((id) => channels[id] ?? []).map(complete),
);

export const getGroupChannels = createSelector([getAllDirectChannels], (channels) =>
  channels.filter(isGroupChannel),
);

/**
 * Joins the team's channels with the conversations, then keeps those in which the user has a
 * membership.
 */
export const getMyChannels = createSelector(
  [getChannelsInCurrentTeam, getAllDirectChannels, getMyChannelMemberships],
  (teamChannels, conversations, members): CompletedChannel[] =>
    [...teamChannels, ...conversations].filter((channel) => members[channel.id]),
);

export const isCurrentChannelReadOnly = (state: StoreState) =>
  isChannelReadOnly(state, getCurrentChannel(state));

/**
 * One suitable channel is enough, and the search stops there. The permission to look for depends
 * on the type of the channel, and it counts only where the user is a member.
 */
export function canManageAnyChannelMembersInCurrentTeam(state: StoreState): boolean {
  const team = getCurrentTeamId(state);
  return getChannelsInCurrentTeam(state).some((channel) => {
    const permission = MEMBER_PERMISSIONS[channel.type];
    return (
      permission !== undefined &&
      getMyChannelMember(state, channel.id) !== null &&
      haveIChannelPermission(state, { team, channel: channel.id, permission })
    );
  });
}

/** The group conversations with the profiles of their other members. */
export const getChannelsWithUserProfiles = createSelector(
  [getGroupChannels, getUserIdsInChannels, getUsers, getCurrentUserId],
  (channels, userIds, profiles, currentUserId) =>
    channels.map((channel) => ({
      ...channel,
      profiles: [...(userIds[channel.id] ?? [])]
        .filter((id) => id !== currentUserId)
        .flatMap((id) => profiles[id] ?? []),
    })),
);

/**
 * Picks the ids by type first, then completes the display names of those channels alone. The names
 * depend on the profiles and on the name setting, so a change to either builds the list again.
 */
export const getDirectAndGroupChannels = createSelector(
  [getAllChannels, getCurrentUserId, getUsers, getTeammateNameDisplaySetting],
  (channels, currentUserId, profiles, teammateNameDisplay) =>
    findKeys(channels, (channel) => isDirectChannel(channel) || isGroupChannel(channel))
      .flatMap((id) => channels[id] ?? [])
      .map((channel) =>
        completeDirectChannelDisplayName(currentUserId, profiles, teammateNameDisplay, channel),
      ),
);

/**
 * An unknown channel counts as not visible, and the check stops before the other parts of the
 * state are read.
 */
export function getGroupOrDirectChannelVisibility(state: StoreState, channelId: string): boolean {
  const channel = getAllChannels(state)[channelId];
  return (
    channel !== undefined &&
    isGroupOrDirectChannelVisible(
      channel,
      getMyChannelMemberships(state),
      getConfig(state),
      getMyPreferences(state),
      getCurrentUserId(state),
      getUsers(state),
      getLastPostPerChannel(state),
    )
  );
}

export const isCurrentChannelFavorite = (state: StoreState) =>
  isFavoriteChannel(getMyPreferences(state), getCurrentChannelId(state));

/**
 * A missing channel is treated like one with delete_at 0, so the answer is false until a current
 * channel is held.
 */
export const isCurrentChannelArchived = (state: StoreState) =>
  (getCurrentChannel(state)?.delete_at ?? 0) !== 0;

export function isCurrentChannelDefault(state: StoreState): boolean {
  const channel = getCurrentChannel(state);
  // The check for undefined must come first, as isDefault needs a channel.
  return channel !== undefined && isDefault(channel);
}

/** `sorting` alone orders them by name or by recent activity. */
export function getMapAndSortedUnreadChannelIds(
  state: StoreState,
  keptUnread?: KeptChannel,
  sorting?: string,
): string[] {
  // Both flags are fixed at true, so callers here choose just the kept channel and the sorting.
  return getSortedUnreadChannelIds(state, keptUnread, true, true, sorting);
}

/**
 * Another name for the same selector, not a copy, so both names share one cache.
 */
export const getSortedFavoriteChannelWithUnreadsIds = getFavoriteChannelIds;
/**
 * getNothing stands in as the source of unread ids, so unread channels are not taken out and stay
 * in the list with the others. The private and direct lists below are made the same way.
 */
export const getSortedPublicChannelWithUnreadsIds = makeGetRest(getPublicChannelIds, {
  getUnreads: getNothing,
});
export const getSortedPrivateChannelWithUnreadsIds = makeGetRest(getPrivateChannelIds, {
  getUnreads: getNothing,
});
export const getSortedDirectChannelWithUnreadsIds = makeGetRest(getDirectChannelIds, {
  getUnreads: getNothing,
});
/**
 * The locale is read through a function that passes the state alone, so further arguments given to
 * this selector do not reach getCurrentUserLocale. The channels are copied before sorting, because
 * sort works in place and would reorder the array that getOutsideChannels handed out.
 */
export const getSortedOutsideChannelWithUnreadsIds = createIdsSelector(
  [getOutsideChannels, (state: StoreState) => getCurrentUserLocale(state)],
  (channels, locale) =>
    [...channels].sort((a, b) => sortChannelsByDisplayName(locale, a, b)).map((channel) => channel.id),
);

/**
 * Leaves out the two lists that callers of buildDisplayableChannelList do not get. Only
 * outsideChannels is removed when it runs; the type alone hides unreadChannels.
 */
type ListsByType = Omit<DisplayableChannelLists, "unreadChannels" | "outsideChannels">;

export function buildDisplayableChannelList(...args: ListArguments): ListsByType {
  // The same arguments go to both steps: listChannels chooses the channels and splitByType sorts
  // them into lists. Renaming the outside ones to _outside drops them from the rest.
  const { outsideChannels: _outside, ...lists } = splitByType(listChannels(args), args);
  return lists;
}

/**
 * Passes the builder above to makeGetLists, so these lists come without the outside channels as
 * well.
 */
export const getChannelsByCategory = makeGetLists(buildDisplayableChannelList);

/**
 * Keyed by the type of the channel, each with its own permission and the name of its own
 * restriction. Other types have no entry here.
 */
export const showManagementOptions = makeShowOption({
  O: {
    permission: Permissions.MANAGE_PUBLIC_CHANNEL_PROPERTIES,
    restriction: "RestrictPublicChannelManagement",
  },
  P: {
    permission: Permissions.MANAGE_PRIVATE_CHANNEL_PROPERTIES,
    restriction: "RestrictPrivateChannelManagement",
  },
});
