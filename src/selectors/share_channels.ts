/*
 * Sorts the channels a user can share to into lists by kind, each ordered by display name in the
 * user's locale. Joined, undeleted channels are first given readable names by complete; each list
 * then filters them, by team for open and private channels and by visibility for conversations.
 * Naming has to come before sorting, since the order depends on the finished names.
 */
import { createSelector } from "reselect";
import { sortChannelsByDisplayName } from "@/model/channels/channel_order";
import {
  completeDirectChannelDisplayName,
  completeDirectChannelInfo,
  getMemberIdsFromName,
  getUserIdFromChannelName,
  isDirectChannel,
  isGroupChannel,
  isOpenChannel,
  isOutsideChannel,
  isPrivateChannel,
} from "@/model/channels/channel_utils";
import {
  isDirectChannelVisible,
  isGroupChannelVisible,
  isOutsideChannelVisible,
} from "@/model/channels/channel_visibility";
import { General } from "@/model/constants/general";
import type { ChannelRecord } from "@/model/types/channels";
import { getAllChannels, getChannelsInTeam, getMyChannelMemberships } from "@/selectors/common";
import { getConfig } from "@/selectors/general";
import { getLastPostPerChannel } from "@/selectors/posts";
import { getMyPreferences, getTeammateNameDisplaySetting } from "@/selectors/preferences";
import type { StoreState } from "@/state/types/store";

export interface ShareChannels {
  /**
   * The lists are part of a memoized result that callers share, so sorting one in place would
   * change what the next caller gets.
   */
  publicChannels: readonly ChannelRecord[];
  privateChannels: readonly ChannelRecord[];
  /** With one other person or several. */
  directChannels: readonly ChannelRecord[];
  outsideChannels: readonly ChannelRecord[];
}

/**
 * The team chosen in the extension, which needn't be the current team. Without an entry for it
 * this is undefined, and isInTeam then answers false.
 */
const getChannelIdsForExtensionTeam = (state: StoreState) =>
  getChannelsInTeam(state)[state.views.extension.selectedTeamId];

/** Where the user can share to: the channels of the chosen team, and the conversations that the drawer shows. */
export const getShareChannels = createSelector(
  [
    getAllChannels,
    getMyChannelMemberships,
    getChannelIdsForExtensionTeam,
    (state: StoreState) => state.entities.users,
    getConfig,
    getMyPreferences,
    getTeammateNameDisplaySetting,
    getLastPostPerChannel,
  ],
  (
    channels,
    myMembers,
    teamChannelIds,
    users,
    config,
    preferences,
    nameDisplay,
    lastPosts,
  ): ShareChannels => {
    const { currentUserId, profiles } = users;
    // The user's own profile may be missing or have an empty locale.
    const locale = profiles[currentUserId]?.locale || General.DEFAULT_LOCALE;
    const complete = (channel: ChannelRecord) => {
      if (!isGroupChannel(channel)) {
        return completeDirectChannelDisplayName(currentUserId, profiles, nameDisplay, channel);
      }
      const { id, display_name } = channel;
      // Either the members are loaded, or each name in the stored list has a profile. "ann, bob,
      // zed" has three names; with profiles for two of them the counts differ and the stored name
      // stays.
      const isKnown =
        users.profilesInChannel[id] !== undefined ||
        getMemberIdsFromName(display_name, profiles).length === display_name.split(", ").length;
      // A name that leaves somebody out could be that of another group.
      return isKnown ? completeDirectChannelInfo(users, nameDisplay, channel) : channel;
    };
    // filter and map make new arrays, so the later sort never reorders anything held in the store.
    const mine = Object.values(channels)
      .filter(({ id, delete_at }) => myMembers[id] && delete_at === 0)
      .map(complete);
    // Each list by itself: one that waits for a name has another order.
    const list = (isListed: (channel: ChannelRecord) => boolean) =>
      mine.filter(isListed).sort((a, b) => sortChannelsByDisplayName(locale, a, b));
    const isInTeam = ({ id }: ChannelRecord) => teamChannelIds?.has(id) ?? false;
    const isVisible = (channel: ChannelRecord) => {
      const lastPost = lastPosts[channel.id];
      if (isGroupChannel(channel)) {
        return isGroupChannelVisible(config, preferences, channel, lastPost);
      }
      // The name of such a conversation joins two user ids: "ann__me" gives "ann" when the user is
      // "me".
      const otherId = getUserIdFromChannelName(currentUserId, channel.name);
      const isShown = isDirectChannel(channel) ? isDirectChannelVisible : isOutsideChannelVisible;
      // The bare id stands in for a profile that isn't loaded, so a conversation with an unknown
      // person can still be shown.
      return isShown(profiles[otherId] ?? otherId, config, preferences, channel, lastPost);
    };
    return {
      publicChannels: list((channel) => isInTeam(channel) && isOpenChannel(channel)),
      privateChannels: list((channel) => isInTeam(channel) && isPrivateChannel(channel)),
      directChannels: list(
        (channel) => (isDirectChannel(channel) || isGroupChannel(channel)) && isVisible(channel),
      ),
      outsideChannels: list((channel) => isOutsideChannel(channel) && isVisible(channel)),
    };
  },
);
