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
import { getCurrentUser } from "@/selectors/common";
import { createIdsSelector, memoizeResult } from "@/selectors/memoize";
import { getAllPosts, makeGetPostsForIds, showsJoinLeave } from "@/selectors/posts";
import { getTimeZoneOfTimes } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";

export interface PostListOptions {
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

/** Leaves out what the user does not want to see, and marks each day and the first new message. */
export function makeFilterPostsAndAddSeparators() {
  const getPostsForIds = makeGetPostsForIds();
  return createIdsSelector(
    [
      (state: StoreState, { postIds }: PostListOptions) => getPostsForIds(state, postIds),
      (_state: StoreState, { lastViewedAt }: PostListOptions) => lastViewedAt,
      (_state: StoreState, { indicateNewMessages }: PostListOptions) => indicateNewMessages,
      (state: StoreState) => state.entities.posts.selectedPostId,
      getCurrentUser,
      showsJoinLeave,
      getTimeZoneOfTimes,
    ],
    (posts, lastViewedAt, indicateNewMessages, selectedPostId, currentUser, showJoinLeave, zone) => {
      if (!currentUser) {
        return [];
      }
      const isHidden = (post: PostRecord) =>
        (post.type === Posts.POST_TYPES.EPHEMERAL_ADD_TO_CHANNEL && !selectedPostId) ||
        shouldFilterJoinLeavePost(post, showJoinLeave, currentUser.username);
      const isNew = (post: PostRecord) =>
        lastViewedAt !== 0 && post.create_at > lastViewedAt && post.user_id !== currentUser.id;

      const oldestFirst: string[] = [];
      let lastDay: number | undefined;
      let awaitsNew = indicateNewMessages;
      for (const post of [...posts].reverse()) {
        if (!post || isHidden(post)) {
          continue;
        }
        const day = getDay(post.create_at, zone);
        if (day !== lastDay) {
          oldestFirst.push(`${DATE_LINE}${day}`);
          lastDay = day;
        }
        if (awaitsNew && isNew(post)) {
          oldestFirst.push(START_OF_NEW_MESSAGES);
          awaitsNew = false;
        }
        oldestFirst.push(post.id);
      }
      return oldestFirst.reverse();
    },
  );
}

/** Makes one row of each run of joins, leaves, additions and removals. */
export function makeCombineUserActivityPosts() {
  return createIdsSelector([(_state: StoreState, ids: string[]) => ids, getAllPosts], (ids, posts) => {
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
    return rows.some((row) => row.startsWith(COMBINED_USER_ACTIVITY)) ? rows : ids;
  });
}

/** The rows of a post list, newest first. */
export function makePreparePostIdsForPostList() {
  const filterPostsAndAddSeparators = makeFilterPostsAndAddSeparators();
  const combineUserActivityPosts = makeCombineUserActivityPosts();
  return (state: StoreState, options: PostListOptions): string[] =>
    combineUserActivityPosts(state, filterPostsAndAddSeparators(state, options));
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
