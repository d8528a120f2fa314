import { postDeleted, receivedNewPost } from "@/actions/posts/post_records";
import { comparePosts, isPostEphemeral, isPostPendingOrFailed } from "@/model/posts/post_utils";
import type { PostList, PostRecord, PostsById } from "@/model/types/posts";
import { getAllPosts, getPost, getPostIdsInChannel, isPostIdSending } from "@/selectors/posts";
import { batchActions } from "@/state/batch_actions";
import type { Operation } from "@/state/types/actions";
import { findKeys } from "@/utils/large_record";

interface Circumstances {
  /** The channel has no older posts. */
  isWhole: boolean;
  /** The posts that were held when the page was asked for. */
  heldBefore: PostsById;
}

/**
 * While a channel's newest page was on its way, posts may have arrived or been written. They are held, but have
 * no place in a channel that was not loaded before.
 */
function placeNewerPosts(channelId: string, page: PostList): Operation {
  return (dispatch, getState) => {
    const state = getState();
    const posts = getAllPosts(state);
    const placed = new Set(getPostIdsInChannel(state, channelId));
    const newest = page.posts[page.order[0] ?? ""]?.create_at ?? 0;
    const isNewer = (post: PostRecord) =>
      isPostPendingOrFailed(post) ? post.failed || isPostIdSending(state, post.id) : post.create_at > newest;
    const missing = findKeys(posts, (post) => post.channel_id === channelId && !placed.has(post.id))
      .flatMap((id) => posts[id] ?? [])
      .filter(isNewer)
      .sort(comparePosts)
      .reverse();
    if (missing.length > 0) {
      dispatch(batchActions(missing.map(receivedNewPost)));
    }
  };
}

/**
 * What was held before a list was asked for, and is not on it although it belongs there, has been deleted while
 * nobody listened.
 */
function dropDeletedPosts(
  { posts }: PostList,
  heldBefore: PostsById,
  belongs: (post: PostRecord) => boolean,
): Operation {
  return (dispatch, getState) => {
    const isGone = (post: PostRecord) =>
      belongs(post) && !posts[post.id] && !isPostPendingOrFailed(post) && !isPostEphemeral(post);
    const gone = findKeys(heldBefore, isGone).flatMap((id) => getPost(getState(), id) ?? []);
    if (gone.length > 0) {
      dispatch(batchActions(gone.map(postDeleted)));
    }
  };
}

/** Once the page is stored, fits in what is held of the channel besides. */
export function reconcileNewestPage(
  channelId: string,
  page: PostList,
  { isWhole, heldBefore }: Circumstances,
): Operation {
  return (dispatch) => {
    const oldest = isWhole ? 0 : (page.posts[page.order.at(-1) ?? ""]?.create_at ?? 0);
    const belongs = (post: PostRecord) => post.channel_id === channelId && post.create_at > oldest;
    dispatch(dropDeletedPosts(page, heldBefore, belongs));
    dispatch(placeNewerPosts(channelId, page));
  };
}

export const reconcileThread = (rootId: string, thread: PostList, heldBefore: PostsById): Operation =>
  dropDeletedPosts(thread, heldBefore, (post) => post.root_id === rootId);
