/*
 * Lists the ids of known replies under the id of their root post. Received posts are added only if
 * the record of posts after the action holds them, so that record must be worked out first. New
 * ids go to the end of a list and are not sorted by time. What a deletion leaves in a list also
 * depends on that later record.
 */
import { getPendingId } from "@/model/posts/post_utils";
import type { PostRecord, PostsById } from "@/model/types/posts";
import { PostTypes } from "@/state/action_types/posts";
import { createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { onLostChannel } from "@/state/reducers/post_handlers";
import { updateEntry, withEntry, withoutKey, withoutKeys } from "@/state/reducers/records";
import type { ActionRecord } from "@/state/types/actions";
import { changeRecord } from "@/utils/large_record";

type RepliesByRoot = Record<string, string[]>;

function withoutReply(state: RepliesByRoot, rootId: string, id: string): RepliesByRoot {
  return updateEntry(state, rootId, (replies) => replies.filter((reply) => reply !== id));
}

/** Leaves out what has come too late to be held. */
function addReplies(state: RepliesByRoot, received: PostRecord[], posts: PostsById): RepliesByRoot {
  return changeRecord(state, (draft) => {
    for (const { id, root_id: rootId } of received) {
      const replies = draft.get(rootId) ?? [];
      // An empty root id means that the post is no reply; the last check keeps a reply that
      // arrives twice from being listed twice.
      if (rootId && posts[id] && !replies.includes(id)) {
        // Builds a new list, since the old one still belongs to the previous state.
        draft.set(rootId, [...replies, id]);
      }
    }
  });
}

function receivePost(
  state: RepliesByRoot,
  { data: post }: ActionRecord<"RECEIVED_POST" | "RECEIVED_NEW_POST">,
  _before: PostsById,
  posts: PostsById,
): RepliesByRoot {
  const pendingId = getPendingId(post);
  const replies = addReplies(state, [post], posts);
  // The sent reply takes over from its pending copy: with a and p1 listed, b whose pending id is
  // p1 gives a, p1, b and then a, b.
  return pendingId === post.id ? replies : withoutReply(replies, post.root_id, pendingId);
}

function receivePage(
  state: RepliesByRoot,
  {
    data,
  }: ActionRecord<
    "RECEIVED_POSTS_IN_CHANNEL" | "RECEIVED_POSTS_BEFORE" | "RECEIVED_POSTS_AFTER" | "RECEIVED_POSTS_SINCE"
  >,
  _before: PostsById,
  posts: PostsById,
): RepliesByRoot {
  // Reads the posts themselves and not the page's order, so new replies follow the key order of
  // that record.
  return addReplies(state, Object.values(data.posts), posts);
}

function dropChannel(state: RepliesByRoot, channelId: string, posts: PostsById): RepliesByRoot {
  // Needs a record that still holds the channel's root posts; a thread whose root is not in it
  // stays.
  return withoutKeys(
    state,
    Object.keys(state).filter((rootId) => posts[rootId]?.channel_id === channelId),
  );
}

/** The known replies of each thread, in order of arrival. */
export const postsInThread = createReducer<RepliesByRoot, [before: PostsById, after: PostsById]>(NOTHING, {
  [PostTypes.RECEIVED_NEW_POST]: receivePost,
  [PostTypes.RECEIVED_POST]: receivePost,
  [PostTypes.RECEIVED_POSTS_IN_CHANNEL]: receivePage,
  [PostTypes.RECEIVED_POSTS_BEFORE]: receivePage,
  [PostTypes.RECEIVED_POSTS_AFTER]: receivePage,
  [PostTypes.RECEIVED_POSTS_SINCE]: receivePage,
  // Replies to other roots in the same answer are left out, so only this thread can grow.
  [PostTypes.RECEIVED_POSTS_IN_THREAD]: (state, { data, rootId }, _before, posts) =>
    addReplies(
      state,
      Object.values(data.posts).filter((post) => post.root_id === rootId),
      posts,
    ),

  // A deleted reply leaves a stub, which keeps its place. Of a deleted thread only unsent replies are left.
  [PostTypes.POST_DELETED]: (state, { data }, _before, posts) => {
    // With r1 and p1 listed and only p1 still held, p1 alone remains; with none held, the whole
    // entry goes.
    const unsent = state[data.id]?.filter((id) => posts[id]) ?? [];
    return unsent.length > 0 ? withEntry(state, data.id, unsent) : withoutKey(state, data.id);
  },

  // A removed reply leaves its root's list, and a removed root takes its list along.
  [PostTypes.POST_REMOVED]: (state, { data: post }) =>
    post.root_id ? withoutReply(state, post.root_id, post.id) : withoutKey(state, post.id),

  ...onLostChannel(dropChannel),
});
