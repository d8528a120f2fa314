/*
 * Loads posts singly, by thread, by channel page, since a time, or around another post, and stores
 * them. Each list passes through ask, which also requests what the posts need, and then becomes
 * two kinds of records: the posts themselves and their place in a channel or thread. Threads and
 * the newest page of a channel are afterwards reconciled with what the store held before the
 * request.
 */
import { type AsyncOperation, callServer } from "@/actions/conventions";
import { reconcileNewestPage, reconcileThread } from "@/actions/posts/loaded_lists";
import { getProfilesAndStatusesForPosts } from "@/actions/posts/post_needs";
import { receivedPost, receivedPosts } from "@/actions/posts/post_records";
import { Vadivi4 } from "@/client/vadivi4";
import { Posts } from "@/model/constants/posts";
import type { PostList } from "@/model/types/posts";
import { getAllPosts } from "@/selectors/posts";
import { PostTypes } from "@/state/action_types/posts";
import type { ActionRecord, Dispatch, GetState } from "@/state/types/actions";

const { POST_CHUNK_SIZE } = Posts;

/** Asks for a list of posts and, beside storing it, for what its posts need. */
const ask = (load: () => Promise<PostList>) => async (dispatch: Dispatch, getState: GetState) => {
  const list = await load();
  // Not awaited, so the list can be stored while profiles and statuses are still being requested.
  getProfilesAndStatusesForPosts(list.posts, dispatch, getState);
  return list;
};

/** Stores the posts of a list and where they belong. */
const loadPosts = (load: () => Promise<PostList>, place: (list: PostList) => ActionRecord) =>
  callServer({ call: ask(load), records: (list) => [receivedPosts(list), place(list)] });

export const getPost = (postId: string) =>
  callServer({
    call: async (dispatch, getState) => {
      const post = await Vadivi4.getPost(postId);
      getProfilesAndStatusesForPosts([post], dispatch, getState);
      return post;
    },
    records: (post) => [receivedPost(post), { type: PostTypes.GET_POSTS_SUCCESS }],
  });

export function getPostThread(rootId: string): AsyncOperation<PostList> {
  const load = callServer({
    call: ask(() => Vadivi4.getPostThread(rootId)),
    family: "GET_POST_THREAD",
    records: (data) => [receivedPosts(data), { type: PostTypes.RECEIVED_POSTS_IN_THREAD, data, rootId }],
  });
  return async (dispatch, getState) => {
    // This must be read before the load is dispatched, because the load itself adds posts to the
    // store.
    const heldBefore = getAllPosts(getState());
    const result = await dispatch(load);
    // Without data, as after a failure, there is nothing to compare with and the held thread stays
    // as it is.
    if (result.data) {
      dispatch(reconcileThread(rootId, result.data, heldBefore));
    }
    return result;
  };
}

/** The posts are stored once the work of `before` is done. */
export function getPosts(
  channelId: string,
  page = 0,
  perPage: number = POST_CHUNK_SIZE,
  before?: Promise<unknown>,
): AsyncOperation<PostList> {
  // Page 0 is the newest one; the flag tells the store so, and also decides whether reconciling
  // follows.
  const recent = page === 0;
  const load = loadPosts(
    async () => {
      const posts = await Vadivi4.getPosts(channelId, page, perPage);
      // The request has already been made at this point, so waiting delays the storing and not the
      // question. If before rejects, this load rejects too.
      await before;
      return posts;
    },
    (data) => ({ type: PostTypes.RECEIVED_POSTS_IN_CHANNEL, channelId, data, recent }),
  );
  // An older page says nothing about the newest posts, so it is stored without reconciling.
  if (!recent) {
    return load;
  }
  return async (dispatch, getState) => {
    // Taken before the request, so that posts arriving while it runs can be told from those held
    // earlier.
    const heldBefore = getAllPosts(getState());
    const result = await dispatch(load);
    if (result.data) {
      // A page shorter than requested reaches the start of the channel: with perPage 30, 12 posts
      // are the whole of it, while 30 may have older ones behind them.
      dispatch(
        reconcileNewestPage(channelId, result.data, {
          isWhole: result.data.order.length < perPage,
          heldBefore,
        }),
      );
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
  // The three requests run side by side, and one failure fails them all. The thread request is
  // there to supply the post in the middle, which the order below names by its id.
  const [after, thread, before] = await Promise.all([
    Vadivi4.getPostsAfter(channelId, postId, 0, perPage),
    Vadivi4.getPostThread(postId),
    Vadivi4.getPostsBefore(channelId, postId, 0, perPage),
  ]);
  // With d and c after the post b, and a before it, the order becomes d, c, b, a. Other posts of
  // the thread are stored, but get no place in this order.
  return {
    order: [...after.order, postId, ...before.order],
    posts: { ...after.posts, ...thread.posts, ...before.posts },
  };
}

/**
 * The default is half a chunk because perPage counts for each side separately.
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
    // One filled field among these four is enough to store the data; otherwise no record is made.
    records: (data) =>
      data.url || data.type || data.title || data.description
        ? [{ type: PostTypes.RECEIVED_OPEN_GRAPH_METADATA, data, url }]
        : [],
  });
