import { isWatched } from "@/actions/live/watched_messages";
import { countUnread, isChannelMuted } from "@/model/channels/channel_utils";
import type { PostRecord } from "@/model/types/posts";
import { getAppState } from "@/platform/device/app_state";
import { getAllChannels, getCurrentChannelId, getMyChannelMemberships } from "@/selectors/common";
import { isLinkAhead } from "@/selectors/general";
import { getNewestPostOfOthers, getPostIdsInChannel, hasNewestPosts } from "@/selectors/posts";
import type { StoreState } from "@/state/types/store";

type Obstacle = () => boolean;

const obstacles = new Set<Obstacle>();

/** While an obstacle is there, nobody sees the channel on screen. Returns how to take it away. */
export function addObstacle(isThere: Obstacle = () => true): () => void {
  // The same function may be given twice.
  const obstacle = () => isThere();
  obstacles.add(obstacle);
  return () => obstacles.delete(obstacle);
}

/** Whether the user has the channel before their eyes, and isn't only passing through it. */
const isInSight = (state: StoreState, channelId: string): boolean =>
  channelId === getCurrentChannelId(state) &&
  getAppState() === "active" &&
  !isLinkAhead(state) &&
  ![...obstacles].some((isThere) => isThere());

/** The channel that has just been opened, until its news are there or its reader has moved on. */
let openedId = "";

export function noteOpening(channelId: string): void {
  openedId = channelId;
}

export function endOpening(channelId: string): void {
  if (isOpening(channelId)) {
    openedId = "";
  }
}

export const isOpening = (channelId: string): boolean => channelId === openedId;

/** Whether the user has the end of the channel before their eyes, or has just come to see what is there. */
export const isSeenToEnd = (state: StoreState, channelId: string): boolean =>
  isInSight(state, channelId) && (isOpening(channelId) || isWatched(channelId));

/** When the newest post was written that the channel counts. */
export function getNewsTime(state: StoreState, channelId: string): number {
  const { last_post_at = 0, counted_posts = [] } = getAllChannels(state)[channelId] ?? {};
  return Math.max(last_post_at, ...counted_posts);
}

/** Whether something is yet to be read. The counts of a muted channel leave out what doesn't call for the user. */
export function hasUnread(state: StoreState, channelId: string): boolean {
  const channel = getAllChannels(state)[channelId];
  const member = getMyChannelMemberships(state)[channelId];
  if (!channel || !member) {
    return false;
  }
  const isCounted = countUnread(channel, member) + member.mention_count > 0;
  return isCounted || (isChannelMuted(member) && member.last_viewed_at < getNewsTime(state, channelId));
}

/** Whether all that the channel counts is held, and all until a certain time, with nothing missing in between. */
export function holdsNews(state: StoreState, channelId: string, until = 0): boolean {
  const { time = 0 } = state.views.channel.lastGetPosts[channelId] ?? {};
  return hasNewestPosts(state, channelId) && time >= Math.max(until, getNewsTime(state, channelId));
}

/** Whether the line of new posts stands somewhere in the channel, or would if these were there. */
export function mayHaveLine(state: StoreState, channelId: string): boolean {
  const postIds = getPostIdsInChannel(state, channelId);
  const newest = getNewestPostOfOthers(state, postIds);
  const lineTime = state.views.channel.lastChannelViewTime[channelId] ?? 0;
  return !postIds || (newest?.create_at ?? 0) > lineTime;
}

/** Whether a new post comes before the user's eyes, in its channel or its thread, and nothing before it is unread. */
export function isSeenComing(state: StoreState, { channel_id, root_id, create_at }: PostRecord): boolean {
  if (!holdsNews(state, channel_id, create_at)) {
    return false;
  }
  const isInThread = root_id !== "" && getAppState() === "active" && isWatched(root_id);
  return (
    (isInSight(state, channel_id) && isWatched(channel_id)) || (isInThread && !hasUnread(state, channel_id))
  );
}
