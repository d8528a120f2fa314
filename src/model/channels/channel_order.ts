/*
 * Sorts channels for a list in two steps: each channel is first reduced to a place, made of its
 * rank, its activity and its names, and the places are then sorted into ids. Preferences,
 * memberships and posts matter to the first step alone, the reader's locale to the second. Two
 * lists whose places are pairwise the same therefore sort alike in one locale.
 */
import { isChannelMuted } from "@/model/channels/channel_utils";
import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import type { PostRecord } from "@/model/types/posts";
import { compareText } from "@/utils/collation";

type NamedChannel = Pick<ChannelRecord, "name" | "display_name">;
type ActiveChannel = Pick<ChannelRecord, "id" | "last_post_at">;
type OrderedChannel = NamedChannel & ActiveChannel;
type Member = Pick<ChannelMemberRecord, "mention_count" | "notify_props">;

type MembersByChannel = Readonly<Record<string, Member | undefined>>;
export type PostsByChannel = Readonly<Record<string, Pick<PostRecord, "create_at"> | undefined>>;

export const RECENT_FIRST = "recent";

/**
 * Display names decide where both are there and differ; otherwise the names used in links do.
 */
export function sortChannelsByDisplayName(locale: string, a: NamedChannel, b: NamedChannel): number {
  return a.display_name && b.display_name && a.display_name !== b.display_name
    ? compareText(locale, a.display_name.toLowerCase(), b.display_name.toLowerCase())
    : compareText(locale, a.name.toLowerCase(), b.name.toLowerCase());
}

/** A post may be loaded before the channel's own record tells of it. */
export function getActivity({ id, last_post_at }: ActiveChannel, lastPosts: PostsByChannel): number {
  // Without a loaded post the 0 leaves the record's own time standing.
  return Math.max(last_post_at, lastPosts[id]?.create_at ?? 0);
}

/** What a channel's place in a list depends on, apart from the reader's language. */
export interface ChannelPlace {
  channel: OrderedChannel;
  /** Lower ranks come first. */
  rank: number;
  /** Later times come first. */
  activity: number;
}

/** Muted channels come last, but before those without mentions where mentions come first. */
function getRank(member: Member | undefined, mentionsFirst: boolean): number {
  // Asked first, so a mention doesn't lift a muted channel. With mentions first the ranks are 0
  // for mentioned, 1 for muted, 2 for the rest; otherwise 0 for the rest and 1 for muted.
  if (isChannelMuted(member)) {
    return 1;
  }
  return mentionsFirst && !(member && member.mention_count > 0) ? 2 : 0;
}

export function placeChannels(
  channels: readonly OrderedChannel[],
  myMembers: MembersByChannel,
  lastPosts: PostsByChannel,
  sorting: string,
  mentionsFirst: boolean,
): ChannelPlace[] {
  // Under other sortings the activity is 0 throughout, so it ties and the names decide, and a new
  // post leaves the place as it was.
  return channels.map((channel) => ({
    channel,
    rank: getRank(myMembers[channel.id], mentionsFirst),
    activity: sorting === RECENT_FIRST ? getActivity(channel, lastPosts) : 0,
  }));
}

/**
 * Must compare whatever `sortPlaces` reads; a field missing here would let a changed order pass
 * for the same.
 */
export function isSamePlace(a: ChannelPlace, b: ChannelPlace): boolean {
  return (
    a.channel.id === b.channel.id &&
    a.rank === b.rank &&
    a.activity === b.activity &&
    a.channel.display_name === b.channel.display_name &&
    a.channel.name === b.channel.name
  );
}

export function sortPlaces(places: readonly ChannelPlace[], locale: string): string[] {
  // Sorts a copy, since `sort` works in place. A later criterion counts on a tie of those before
  // it.
  return [...places]
    .sort(
      (a, b) =>
        a.rank - b.rank || b.activity - a.activity || sortChannelsByDisplayName(locale, a.channel, b.channel),
    )
    .map(({ channel }) => channel.id);
}
