/*
 * Works out the next posts state from the last one and an action. The record of posts comes first,
 * because the pending ids, channel blocks and threads are then settled against its result.
 * Reactions get only the record from before the action, and the remaining slices see nothing but
 * their own state and the action.
 */
import { shallowEqual } from "react-redux";
import type { PostsState } from "@/model/types/posts";
import { PostTypes } from "@/state/action_types/posts";
import { createReducer } from "@/state/reducers/create_reducer";
import { handlePosts } from "@/state/reducers/entities/posts/held_posts";
import { expandedURLs, openGraph } from "@/state/reducers/entities/posts/links";
import { messagesHistory } from "@/state/reducers/entities/posts/messages_history";
import { handlePendingPosts } from "@/state/reducers/entities/posts/pending_post_ids";
import { postsInChannel } from "@/state/reducers/entities/posts/post_blocks";
import { reactions } from "@/state/reducers/entities/posts/reactions";
import { postsInThread } from "@/state/reducers/entities/posts/threads";
import type { ActionRecord } from "@/state/types/actions";

const selectedPostId = createReducer("", {
  [PostTypes.RECEIVED_POST_SELECTED]: (_id, { data }) => data,
});

const currentFocusedPostId = createReducer("", {
  [PostTypes.RECEIVED_FOCUSED_POST]: (_id, { data }) => data,
});

/** A restored state may lack members, which then start from their initial values. */
export function postsReducer(state: PostsState | undefined, action: ActionRecord): PostsState {
  // Blocks receive this next to the new record, so that they can tell which posts the action
  // itself has taken away.
  const before = state?.posts ?? {};
  const posts = handlePosts(before, action);
  const next: PostsState = {
    posts,
    pendingPostIds: handlePendingPosts(state?.pendingPostIds, action, posts),
    postsInChannel: postsInChannel(state?.postsInChannel, action, before, posts),
    postsInThread: postsInThread(state?.postsInThread, action, before, posts),
    reactions: reactions(state?.reactions, action, before),
    openGraph: openGraph(state?.openGraph, action),
    messagesHistory: messagesHistory(state?.messagesHistory, action),
    expandedURLs: expandedURLs(state?.expandedURLs, action),
    selectedPostId: selectedPostId(state?.selectedPostId, action),
    currentFocusedPostId: currentFocusedPostId(state?.currentFocusedPostId, action),
  };
  // The comparison is by identity of each member, so one slice that returns a fresh but equal
  // object makes the whole state count as changed. A restored state that lacks a member differs in
  // its number of keys and is replaced, too.
  return state && shallowEqual(state, next) ? state : next;
}
