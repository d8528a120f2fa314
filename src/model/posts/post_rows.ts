import { Posts } from "@/model/constants/posts";
import {
  COMBINED_USER_ACTIVITY,
  DATE_LINE,
  isDateLine,
  isStartOfNewMessages,
  MAX_COMBINED_SYSTEM_POSTS,
  START_OF_NEW_MESSAGES,
} from "@/model/posts/post_list_items";
import { isUserActivityPost, shouldFilterJoinLeavePost } from "@/model/posts/post_utils";
import { getUtcOffset } from "@/model/time/time_zone";
import type { PostRecord, PostsById } from "@/model/types/posts";
import type { UserRecord } from "@/model/types/users";

/** Midnight, on the device's clock, of the calendar day that the moment belongs to in the user's zone. */
export function getDay(atMs: number, zone: string | undefined): number {
  const wallClock = new Date(atMs + getUtcOffset(zone, atMs) * 60_000);
  return new Date(wallClock.getUTCFullYear(), wallClock.getUTCMonth(), wallClock.getUTCDate()).getTime();
}

/** What the rows depend on beside the posts. */
export interface Look {
  currentUser: UserRecord;
  isInThread: boolean;
  showJoinLeave: boolean;
  zone: string | undefined;
  /** No post is new without it. */
  newSince: number | undefined;
}

/** A thread that is deleted leaves one stub, though the server has told of each of its replies. */
const isGoneWithThread = (post: PostRecord, posts: PostsById): boolean =>
  post.state === Posts.POST_DELETED && posts[post.root_id]?.state === Posts.POST_DELETED;

export const isHidden = (
  post: PostRecord,
  posts: PostsById,
  { currentUser, isInThread, showJoinLeave }: Look,
): boolean =>
  isGoneWithThread(post, posts) ||
  (post.type === Posts.POST_TYPES.EPHEMERAL_ADD_TO_CHANNEL && !isInThread) ||
  shouldFilterJoinLeavePost(post, showJoinLeave, currentUser.username);

const isNew = (post: PostRecord, { currentUser, newSince }: Look): boolean =>
  newSince !== undefined && post.create_at > newSince && post.user_id !== currentUser.id;

/** Makes one row of each run of joins, leaves, additions and removals. */
function combineUserActivity(ids: readonly string[], posts: PostsById): string[] {
  const rows: string[] = [];
  let combinedCount = 0;
  for (const id of ids) {
    const isSeparator = isStartOfNewMessages(id) || isDateLine(id);
    if (isSeparator || !isUserActivityPost(posts[id]?.type ?? "")) {
      rows.push(id);
      combinedCount = 0;
    } else if (combinedCount > 0 && combinedCount < MAX_COMBINED_SYSTEM_POSTS) {
      rows.push(`${rows.pop()}_${id}`);
      combinedCount += 1;
    } else {
      rows.push(`${COMBINED_USER_ACTIVITY}${id}`);
      combinedCount = 1;
    }
  }
  return rows;
}

/** Some rows, and what the newer ones above them must know. */
export interface Stretch {
  rows: readonly string[];
  lastDay?: number;
  hasNew: boolean;
}

export const NOTHING: Stretch = { rows: [], hasNew: false };

/** Leaves out what the user does not want to see, and marks each day and the first new message. */
export function addRows(older: Stretch, postIds: readonly string[], posts: PostsById, look: Look): Stretch {
  const oldestFirst: string[] = [];
  let { lastDay, hasNew } = older;
  for (const id of [...postIds].reverse()) {
    const post = posts[id];
    if (!post || isHidden(post, posts, look)) {
      continue;
    }
    const day = getDay(post.create_at, look.zone);
    if (day !== lastDay) {
      oldestFirst.push(`${DATE_LINE}${day}`);
      lastDay = day;
    }
    if (!hasNew && isNew(post, look)) {
      oldestFirst.push(START_OF_NEW_MESSAGES);
      hasNew = true;
    }
    oldestFirst.push(id);
  }
  const rows = combineUserActivity(oldestFirst.reverse(), posts);
  return { rows: [...rows, ...older.rows], lastDay, hasNew };
}
