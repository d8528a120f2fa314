// Rules that no screen needs yet.

import {
  getActivity,
  type PostsByChannel,
  placeChannels,
  sortChannelsByDisplayName,
  sortPlaces,
} from "@/model/channels/channel_order";
import { isChannelMuted } from "@/model/channels/channel_utils";
import { General } from "@/model/constants/general";
import type { ChannelMemberRecord, ChannelNotifyProps, ChannelRecord } from "@/model/types/channels";
import type { UserNotifyProps, UserRecord } from "@/model/types/users";
import { Users } from "@/unused/model/constants";

type MembersByChannel = Readonly<Record<string, ChannelMemberRecord>>;

/**
 * Subtracts a from b so that the later activity comes first: with 200 for b and 100 for a the
 * result is 100, which puts b ahead.
 */
export const sortChannelsByRecency = (lastPosts: PostsByChannel, a: ChannelRecord, b: ChannelRecord) =>
  getActivity(b, lastPosts) - getActivity(a, lastPosts);

export function sortChannelsByDisplayNameAndMuted(
  locale: string,
  myMembers: MembersByChannel,
  a: ChannelRecord,
  b: ChannelRecord,
): number {
  const isMuted = ({ id }: ChannelRecord) => Number(isChannelMuted(myMembers[id]));
  // Muted counts as 1 and unmuted as 0, so unmuted channels come first. The difference is 0 when
  // both are alike, and then the name decides.
  return isMuted(a) - isMuted(b) || sortChannelsByDisplayName(locale, a, b);
}

export function mapAndSortChannelIds(
  channels: readonly ChannelRecord[],
  currentUser: UserRecord | undefined,
  myMembers: MembersByChannel,
  lastPosts: PostsByChannel,
  sorting: string,
  mentionsFirst = false,
): string[] {
  // An empty locale falls back to the default too, as does a missing user.
  return sortPlaces(
    placeChannels(channels, myMembers, lastPosts, sorting, mentionsFirst),
    currentUser?.locale || General.DEFAULT_LOCALE,
  );
}

export function getChannelByName(
  channels: Readonly<Record<string, ChannelRecord>>,
  name: string,
): ChannelRecord | null {
  // If several channels share the name, the first in the record's order is returned.
  return Object.values(channels).find((channel) => channel.name === name) ?? null;
}

export function areChannelMentionsIgnored(
  memberProps: ChannelNotifyProps | undefined,
  userProps: Partial<UserNotifyProps> | undefined,
): boolean {
  const own = memberProps?.ignore_channel_mentions;
  // A setting on the channel beats the user's own: "off" gives false and "on" gives true. An unset
  // or "default" one falls through to the user's.
  if (own && own !== Users.IGNORE_CHANNEL_MENTIONS_DEFAULT) {
    return own !== Users.IGNORE_CHANNEL_MENTIONS_OFF;
  }
  // The setting is a string, so it is compared with "false"; a missing one means that mentions are
  // not ignored.
  return userProps?.channel === "false";
}

export function filterChannels(
  unreadIds: readonly string[],
  favoriteIds: readonly string[],
  ids: readonly string[],
  dropUnreads: boolean,
  dropFavorites: boolean,
): string[] {
  // A set makes each lookup cheap and copes with ids that are both unread and favorite. The order
  // of ids is kept.
  const dropped = new Set([...(dropUnreads ? unreadIds : []), ...(dropFavorites ? favoriteIds : [])]);
  return ids.filter((id) => !dropped.has(id));
}
