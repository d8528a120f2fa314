import { createSelector } from "reselect";
import { Posts } from "@/model/constants/posts";
import {
  COMBINED_USER_ACTIVITY,
  DATE_LINE,
  DATE_LINE_SUFFIX,
  getPostIdsForCombinedUserActivityPost,
  isDateLine,
  isStartOfNewMessages,
  MAX_COMBINED_SYSTEM_POSTS,
  START_OF_NEW_MESSAGES,
} from "@/model/posts/post_list_items";
import { isUserActivityPost, shouldFilterJoinLeavePost } from "@/model/posts/post_utils";
import { combineUserActivitySystemPost } from "@/model/posts/user_activity";
import { getUtcOffset } from "@/model/time/time_zone";
import type { CombinedUserActivityPost, PostRecord } from "@/model/types/posts";
import type { UserRecord } from "@/model/types/users";
import { getCurrentUser } from "@/selectors/common";
import { createIdsSelector, memoizeResult } from "@/selectors/memoize";
import { getAllPosts, getNewestPostOfOthers, makeGetPostsForIds, showsJoinLeave } from "@/selectors/posts";
import { getTimeZoneOfTimes } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";
import { findChangedKeys } from "@/utils/large_record";

interface PostListOptions {
  /** Newest first. */
  postIds: readonly string[] | undefined;
  /** When the user last saw the channel, 0 for never. */
  lastViewedAt: number;
  indicateNewMessages: boolean;
}

/** Midnight, on the device's clock, of the calendar day that the moment belongs to in the user's zone. */
function getDay(atMs: number, zone: string | undefined): number {
  const wallClock = new Date(atMs + getUtcOffset(zone, atMs) * 60_000);
  return new Date(wallClock.getUTCFullYear(), wallClock.getUTCMonth(), wallClock.getUTCDate()).getTime();
}

type PostsById = Readonly<Record<string, PostRecord>>;

/** What the rows depend on beside the posts. */
interface Look {
  currentUser: UserRecord;
  isInThread: boolean;
  showJoinLeave: boolean;
  zone: string | undefined;
  /** No post is new without it. */
  newSince: number | undefined;
}

const isHidden = (post: PostRecord, { currentUser, isInThread, showJoinLeave }: Look): boolean =>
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
interface Stretch {
  rows: readonly string[];
  lastDay?: number;
  hasNew: boolean;
}

const NOTHING: Stretch = { rows: [], hasNew: false };

/** Leaves out what the user does not want to see, and marks each day and the first new message. */
function addRows(older: Stretch, postIds: readonly string[], posts: PostsById, look: Look): Stretch {
  const oldestFirst: string[] = [];
  let { lastDay, hasNew } = older;
  for (const id of [...postIds].reverse()) {
    const post = posts[id];
    if (!post || isHidden(post, look)) {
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

/** So many of the newest posts are looked at after each change, and up to twice as many. */
const RECENT_POSTS = 100;

/** Where the older posts begin. A run of joins must not be cut in two, so the first of them is an ordinary post. */
function findOlderPosts(postIds: readonly string[], posts: PostsById, look: Look): number {
  const isOrdinary = (post: PostRecord | undefined) =>
    post !== undefined && !isUserActivityPost(post.type) && !isHidden(post, look);
  const place = postIds.findIndex((id, index) => index >= RECENT_POSTS && isOrdinary(posts[id]));
  return place < 0 ? postIds.length : place;
}

/**
 * Live events concern the newest posts. The rows of the older ones are kept until one of these changes: to look at
 * twenty thousand posts for each message takes twenty milliseconds.
 */
function makeGetOlderRows() {
  let kept:
    | { postIds: readonly string[]; own: ReadonlySet<string>; posts: PostsById; look: Look; stretch: Stretch }
    | undefined;

  function isKept(postIds: readonly string[], posts: PostsById, look: Look): boolean {
    if (!kept || kept.look !== look) {
      return false;
    }
    const { own } = kept;
    const recentCount = postIds.length - kept.postIds.length;
    return (
      recentCount >= 0 &&
      recentCount <= 2 * RECENT_POSTS &&
      kept.postIds.every((id, index) => id === postIds[recentCount + index]) &&
      ![...findChangedKeys(kept.posts, posts)].some((id) => own.has(id))
    );
  }

  return (postIds: readonly string[], posts: PostsById, look: Look) => {
    if (kept && isKept(postIds, posts, look)) {
      kept.posts = posts;
    } else {
      const olderIds = postIds.slice(findOlderPosts(postIds, posts, look));
      const stretch = addRows(NOTHING, olderIds, posts, look);
      kept = { postIds: olderIds, own: new Set(olderIds), posts, look, stretch };
    }
    return kept;
  };
}

/** The rows of a post list, newest first. */
export function makePreparePostIdsForPostList() {
  const getOlderRows = makeGetOlderRows();
  const getLook = createSelector(
    [
      getCurrentUser,
      (state: StoreState) => Boolean(state.entities.posts.selectedPostId),
      showsJoinLeave,
      getTimeZoneOfTimes,
      (state: StoreState, { postIds, lastViewedAt, indicateNewMessages }: PostListOptions) => {
        // Where nothing is new the time moves on with each message, which changes none of the rows.
        const { create_at = 0 } = getNewestPostOfOthers(state, postIds) ?? {};
        return indicateNewMessages && lastViewedAt !== 0 && create_at > lastViewedAt
          ? lastViewedAt
          : undefined;
      },
    ],
    (currentUser, isInThread, showJoinLeave, zone, newSince): Look | undefined =>
      currentUser && { currentUser, isInThread, showJoinLeave, zone, newSince },
  );
  return createIdsSelector(
    [getAllPosts, (_state: StoreState, { postIds }: PostListOptions) => postIds, getLook],
    (posts, postIds = [], look): readonly string[] => {
      if (!look) {
        return [];
      }
      const older = getOlderRows(postIds, posts, look);
      const recentIds = postIds.slice(0, postIds.length - older.postIds.length);
      return addRows(older.stretch, recentIds, posts, look).rows;
    },
  );
}

/** The rows of a list of found posts: each has the line of its day above it, as its neighbours are seldom of that day. */
export function makePreparePostIdsForSearchPosts() {
  const getPostsForIds = makeGetPostsForIds();
  return createIdsSelector(
    [getPostsForIds, getCurrentUser, getTimeZoneOfTimes],
    (posts, currentUser, zone): string[] =>
      posts.flatMap((post, place) =>
        !post || !currentUser || (post.state === Posts.POST_DELETED && post.user_id === currentUser.id)
          ? []
          : [`${DATE_LINE}${getDay(post.create_at, zone)}${DATE_LINE_SUFFIX}${place}`, post.id],
      ),
  );
}

/** The post that stands for a combined row. Posts that were removed since the row was made are left out. */
export function makeGenerateCombinedPost() {
  const getPostIds = memoizeResult(getPostIdsForCombinedUserActivityPost);
  const getPostsForIds = makeGetPostsForIds();
  return createSelector(
    [
      (state: StoreState, combinedId: string) => getPostsForIds(state, getPostIds(combinedId)),
      (_state: StoreState, combinedId: string) => combinedId,
    ],
    (heldPosts, combinedId): CombinedUserActivityPost => {
      const posts = heldPosts.filter((post) => post !== undefined);
      const messages = posts.map((post) => post.message);
      return {
        id: combinedId,
        root_id: "",
        parent_id: "",
        channel_id: posts[0]?.channel_id ?? "",
        create_at: posts.at(-1)?.create_at ?? 0,
        update_at: 0,
        edit_at: 0,
        delete_at: 0,
        message: messages.join("\n"),
        props: { messages, user_activity: combineUserActivitySystemPost(posts) },
        state: "",
        system_post_ids: posts.map((post) => post.id),
        type: Posts.POST_TYPES.COMBINED_USER_ACTIVITY,
        user_activity_posts: posts,
        user_id: "",
        metadata: {},
      };
    },
  );
}
