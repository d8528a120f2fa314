import { createSelector } from "reselect";
import { Posts } from "@/model/constants/posts";
import {
  DATE_LINE,
  DATE_LINE_SUFFIX,
  getPostIdsForCombinedUserActivityPost,
} from "@/model/posts/post_list_items";
import { addRows, getDay, type Look } from "@/model/posts/post_rows";
import { combineUserActivitySystemPost } from "@/model/posts/user_activity";
import { getDeviceUtcOffset } from "@/model/time/time_zone";
import type { CombinedUserActivityPost } from "@/model/types/posts";
import { getCurrentUser } from "@/selectors/common";
import { createIdsSelector, memoizeResult } from "@/selectors/memoize";
import { makeGetOlderRows } from "@/selectors/older_rows";
import { getAllPosts, getNewestPostOfOthers, makeGetPostsForIds, showsJoinLeave } from "@/selectors/posts";
import { getTimeZoneOfTimes } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";

interface PostListOptions {
  /** Newest first. */
  postIds: readonly string[] | undefined;
  /** When the user last saw the channel, 0 for never. */
  lastViewedAt: number;
  indicateNewMessages: boolean;
}

/** Days begin by the device's clock, which may come into another zone. */
const getOffsetOfDays = () => getDeviceUtcOffset();

/** The rows of a post list, newest first. */
export function makePreparePostIdsForPostList() {
  const getOlderRows = makeGetOlderRows();
  const getLook = createSelector(
    [
      getCurrentUser,
      (state: StoreState) => Boolean(state.entities.posts.selectedPostId),
      showsJoinLeave,
      getTimeZoneOfTimes,
      getOffsetOfDays,
      (state: StoreState, { postIds, lastViewedAt, indicateNewMessages }: PostListOptions) => {
        if (!indicateNewMessages || lastViewedAt === 0) {
          return undefined;
        }
        // Where nothing is new the time moves on with each message, which changes none of the rows.
        const { create_at = 0 } = getNewestPostOfOthers(state, postIds) ?? {};
        return create_at > lastViewedAt ? lastViewedAt : undefined;
      },
    ],
    (currentUser, isInThread, showJoinLeave, zone, _offset, newSince): Look | undefined =>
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
    [getPostsForIds, getCurrentUser, getTimeZoneOfTimes, getOffsetOfDays],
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
