/*
 * Loads posts from the server and stores them with their place in a channel or thread. Requests
 * for lists and single posts go through askForPosts and askForPost, and ask for the profiles and
 * statuses that the posts need. For the newest page of a channel, getPosts does two more things
 * once the page is stored: it drops held posts that the page shows to be gone, then gives a place
 * to newer ones that the page couldn't contain.
 */
import { callServer } from "@/actions/conventions";
import { askForPost, askForPosts } from "@/actions/late_answers";
import { getProfilesAndStatusesForPosts } from "@/actions/post_needs";
import { postDeleted, receivedNewPost, receivedPost, receivedPosts } from "@/actions/post_records";
import { Vadivi4 } from "@/client/vadivi4";
import {
  getAllPosts,
  getPostIdsInChannel,
  getPost as getStoredPost,
  isPostIdSending,
} from "@/selectors/posts";
import { PostTypes } from "@/state/action_types/posts";
import { batchActions } from "@/state/batch_actions";
import { Posts } from "@/state/constants/posts";
import { findKeys } from "@/state/large_record";
import type { ActionRecord, Dispatch, GetState, Operation } from "@/state/types/actions";
import type { PostList, PostRecord } from "@/state/types/posts";
import { comparePosts, isPostEphemeral, isPostPendingOrFailed } from "@/utils/post_utils";

const { POST_CHUNK_SIZE } = Posts;

/** Asks for a list of posts and, beside storing it, for what its posts need. */
const ask = (load: () => Promise<PostList>) => async (dispatch: Dispatch, getState: GetState) => {
  const list = await askForPosts(load);
  // Started but not awaited, so the posts don't wait for the profiles and statuses.
  getProfilesAndStatusesForPosts(list.posts, dispatch, getState);
  return list;
};

/** Stores the posts of a list and where they belong. */
const loadPosts = (load: () => Promise<PostList>, place: (list: PostList) => ActionRecord) =>
  callServer({ call: ask(load), records: (list) => [receivedPosts(list), place(list)] });

export const getPost = (postId: string) =>
  callServer({
    call: async (dispatch, getState) => {
      const post = await askForPost(() => Vadivi4.getPost(postId));
      getProfilesAndStatusesForPosts([post], dispatch, getState);
      return post;
    },
    records: (post) => [receivedPost(post), { type: PostTypes.GET_POSTS_SUCCESS }],
  });

export const getPostThread = (rootId: string) =>
  callServer({
    call: ask(() => Vadivi4.getPostThread(rootId)),
    family: "GET_POST_THREAD",
    records: (data) => [receivedPosts(data), { type: PostTypes.RECEIVED_POSTS_IN_THREAD, data, rootId }],
  });

/**
 * While a channel's newest page was on its way, posts may have arrived or been written. They are held, but have
 * no place in a channel that was not loaded before.
 */
function placeNewerPosts(channelId: string, page: PostList): Operation {
  return (dispatch, getState) => {
    // Read after the page has been stored, so its own posts already have a place and aren't found
    // missing.
    const state = getState();
    const posts = getAllPosts(state);
    const placed = new Set(getPostIdsInChannel(state, channelId));
    // An empty page gives 0, so each held post with a positive create_at then counts as newer.
    const newest = posts[page.order[0] ?? ""]?.create_at ?? 0;
    // A pending or failed post isn't judged by its time: it qualifies if it has failed or is still
    // being sent. Other posts must be strictly newer than the first post of the page. If that one
    // has create_at 500, a post of 510 is placed and one of 490 isn't, since it belongs further
    // back.
    const isNewer = (post: PostRecord) =>
      isPostPendingOrFailed(post) ? post.failed || isPostIdSending(state, post.id) : post.create_at > newest;
    // The sorted list is reversed so that the posts are handed on in the opposite of the order of
    // comparePosts, one after the other as new posts.
    const missing = findKeys(posts, (post) => post.channel_id === channelId && !placed.has(post.id))
      .flatMap((id) => posts[id] ?? [])
      .filter(isNewer)
      .sort(comparePosts)
      .reverse();
    if (missing.length > 0) {
      // With its pending id, a post would count as one that is being sent.
      dispatch(batchActions(missing.map((post) => receivedNewPost({ ...post, pending_post_id: "" }))));
    }
  };
}

/**
 * What was held before the newest page was asked for, and is not on it although it belongs there, has been deleted
 * while nobody listened.
 */
function dropDeletedPosts(
  channelId: string,
  { order, posts }: PostList,
  perPage: number,
  heldBefore: Readonly<Record<string, PostRecord>>,
): Operation {
  return (dispatch, getState) => {
    // Fewer posts than requested means that the page reaches back to the start of the channel.
    const isWhole = order.length < perPage;
    // Absence proves a deletion only within the range of the page. With perPage 60 and a full page
    // whose last post has create_at 500, a held post of 700 that is missing is gone, but one of
    // 300 may be on the next page. With 12 posts the bound is 0, and the post of 300 is gone too.
    const oldest = isWhole ? 0 : (posts[order.at(-1) ?? ""]?.create_at ?? 0);
    // Pending, failed and ephemeral posts are exempt, because their absence from the server's page
    // says nothing about a deletion.
    const isGone = (post: PostRecord) =>
      post.channel_id === channelId &&
      post.create_at > oldest &&
      !posts[post.id] &&
      !isPostPendingOrFailed(post) &&
      !isPostEphemeral(post);
    // The candidates come from the older snapshot but are read again from the present state, so a
    // post removed in the meantime is skipped.
    const gone = findKeys(heldBefore, isGone).flatMap((id) => getStoredPost(getState(), id) ?? []);
    if (gone.length > 0) dispatch(batchActions(gone.map(postDeleted)));
  };
}

export function getPosts(channelId: string, page = 0, perPage: number = POST_CHUNK_SIZE) {
  const recent = page === 0;
  const load = loadPosts(
    () => Vadivi4.getPosts(channelId, page, perPage),
    (data) => ({ type: PostTypes.RECEIVED_POSTS_IN_CHANNEL, channelId, data, recent }),
  );
  return async (dispatch: Dispatch, getState: GetState) => {
    // The snapshot must precede the load. A post that arrives during the request is not in it, and
    // so can't be mistaken for a deleted one.
    const heldBefore = getAllPosts(getState());
    const result = await dispatch(load);
    // Older pages and failed loads leave the held posts alone.
    if (result.data && recent) {
      // Dropping comes first, so that placeNewerPosts reads a state in which the deletions have
      // been dealt with.
      dispatch(dropDeletedPosts(channelId, result.data, perPage, heldBefore));
      dispatch(placeNewerPosts(channelId, result.data));
    }
    return result;
  };
}

export const getPostsSince = (channelId: string, since: number) =>
  callServer({
    call: ask(() => Vadivi4.getPostsSince(channelId, since)),
    records: (data) => [
      receivedPosts(data),
      { type: PostTypes.RECEIVED_POSTS_SINCE, channelId, data },
      { type: PostTypes.GET_POSTS_SINCE_SUCCESS },
    ],
  });

export const getPostsBefore = (
  channelId: string,
  beforePostId: string,
  page?: number,
  perPage: number = POST_CHUNK_SIZE,
) =>
  loadPosts(
    () => Vadivi4.getPostsBefore(channelId, beforePostId, page, perPage),
    (data) => ({ type: PostTypes.RECEIVED_POSTS_BEFORE, channelId, data, beforePostId }),
  );

export const getPostsAfter = (
  channelId: string,
  afterPostId: string,
  page?: number,
  perPage: number = POST_CHUNK_SIZE,
) =>
  loadPosts(
    () => Vadivi4.getPostsAfter(channelId, afterPostId, page, perPage),
    (data) => ({ type: PostTypes.RECEIVED_POSTS_AFTER, channelId, data, afterPostId }),
  );

async function loadAround(channelId: string, postId: string, perPage: number): Promise<PostList> {
  // All three must succeed. The thread request is there to bring the post itself, whose id joins
  // the two sides in the order below.
  const [after, thread, before] = await Promise.all([
    Vadivi4.getPostsAfter(channelId, postId, 0, perPage),
    Vadivi4.getPostThread(postId),
    Vadivi4.getPostsBefore(channelId, postId, 0, perPage),
  ]);
  return {
    order: [...after.order, postId, ...before.order],
    posts: { ...after.posts, ...thread.posts, ...before.posts },
  };
}

/**
 * The size applies to each side, so the default of half a chunk asks for about one chunk in total.
 * The result isn't marked recent, as newer posts may follow it.
 */
export const getPostsAround = (channelId: string, postId: string, perPage: number = POST_CHUNK_SIZE / 2) =>
  loadPosts(
    () => loadAround(channelId, postId, perPage),
    (data) => ({ type: PostTypes.RECEIVED_POSTS_IN_CHANNEL, channelId, data, recent: false }),
  );

/** Loads what a linked page says about itself, unless that is nothing. */
export const getOpenGraphMetadata = (url: string) =>
  callServer({
    call: () => Vadivi4.getOpenGraphMetadata(url),
    // An empty list of records leaves the store without an entry for the page.
    records: (data) =>
      data.url || data.type || data.title || data.description
        ? [{ type: PostTypes.RECEIVED_OPEN_GRAPH_METADATA, data, url }]
        : [],
  });
