/*
 * Counts unread messages and mentions from the channels and memberships in the state. One summing
 * function walks a list of channel ids; the selectors differ in the ids that they hand to it and
 * in what they add to its result. For the whole account, the current team is counted channel by
 * channel, while the other teams come in through the sums that their memberships carry. The badge
 * builds on that result. The two selectors that return an object compare it shallowly, so equal
 * numbers keep the former object and don't look like a change to those who use it.
 */
import { shallowEqual } from "react-redux";
import { createSelector } from "reselect";
import {
  getUserIdFromChannelName,
  isChannelMuted,
  isDirectChannel,
  isGroupChannel,
  isOutsideChannel,
} from "@/model/channels/channel_utils";
import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import type { Profiles } from "@/model/types/users";
import {
  getAllChannels,
  getCurrentChannelId,
  getCurrentTeamId,
  getCurrentUserId,
  getMyChannelMemberships,
  getTeamMemberships,
  getUsers,
} from "@/selectors/common";
import { getChannelIdsForCurrentTeam } from "@/selectors/sidebar_channels";
import { findKeys } from "@/utils/large_record";

interface UnreadCounts {
  /** Channels with unread messages. */
  messageCount: number;
  /** Every unread message of a direct conversation counts as one. */
  mentionCount: number;
}

/**
 * A direct channel is judged by the other person's profile, whose id is taken from the channel's
 * name. While that profile isn't loaded, the comparison is with undefined, so the conversation
 * counts as inactive.
 */
function isActive(channel: ChannelRecord, profiles: Profiles, currentUserId: string): boolean {
  return isDirectChannel(channel)
    ? profiles[getUserIdFromChannelName(currentUserId, channel.name)]?.delete_at === 0
    : channel.delete_at === 0;
}

/** Most channels are read to their end, so that is looked at first. */
function sumUnread(
  ids: readonly string[],
  channels: Readonly<Record<string, ChannelRecord>>,
  members: Readonly<Record<string, ChannelMemberRecord>>,
  profiles: Profiles,
  currentUserId: string,
): UnreadCounts {
  const sum = { messageCount: 0, mentionCount: 0 };
  for (const id of ids) {
    const channel = channels[id];
    const member = members[id];
    // The membership can be ahead of the channel: with 10 posts in all and 12 read this gives 0,
    // where a plain difference would take 2 from the sum.
    const newPosts = channel && member ? Math.max(channel.total_msg_count - member.msg_count, 0) : 0;
    if (!channel || !member || (newPosts === 0 && member.mention_count <= 0)) {
      continue;
    }
    if (isActive(channel, profiles, currentUserId)) {
      // A muted channel adds nothing here, yet its mentions still count below. With 3 new posts
      // and 1 mention, an unmuted team channel adds 1 and 1, a direct one 1 and 3.
      sum.messageCount += newPosts > 0 && member.notify_props && !isChannelMuted(member) ? 1 : 0;
      sum.mentionCount += isDirectChannel(channel) ? newPosts : Math.max(member.mention_count, 0);
    }
  }
  return sum;
}

/** Leaves out the current channel, which the user is reading. */
export const getUnreadsInCurrentTeam = createSelector(
  [
    getChannelIdsForCurrentTeam,
    getCurrentChannelId,
    getAllChannels,
    getMyChannelMemberships,
    getUsers,
    getCurrentUserId,
  ],
  (ids, currentChannelId, ...rest) =>
    sumUnread(
      ids.filter((id) => id !== currentChannelId),
      ...rest,
    ),
  { memoizeOptions: { resultEqualityCheck: shallowEqual } },
);

/** Over the user's other teams too. */
export const getUnreads = createSelector(
  [getAllChannels, getCurrentTeamId, getTeamMemberships, getMyChannelMemberships, getUsers, getCurrentUserId],
  (channels, teamId, teamMembers, ...rest) => {
    // The current channel stays in, unlike in the selector above.
    const counted = findKeys(
      channels,
      (channel) => channel.team_id === teamId || isDirectChannel(channel) || isGroupChannel(channel),
    );
    const { messageCount, mentionCount } = sumUnread(counted, channels, ...rest);
    // The current team's channels have just been summed one by one, so its stored sums would count
    // them twice.
    const others = Object.values(teamMembers).filter((member) => member.team_id !== teamId);
    return {
      messageCount: others.reduce((sum, member) => sum + member.msg_count, messageCount),
      mentionCount: others.reduce((sum, member) => sum + member.mention_count, mentionCount),
    };
  },
  { memoizeOptions: { resultEqualityCheck: shallowEqual } },
);

/** The number on the app itself: unlike `getUnreads`, it counts what people from outside have written. */
export const getBadgeCount = createSelector(
  [getUnreads, getAllChannels, getMyChannelMemberships, getUsers, getCurrentUserId],
  ({ mentionCount }, channels, ...rest) =>
    mentionCount + sumUnread(findKeys(channels, isOutsideChannel), channels, ...rest).mentionCount,
);
