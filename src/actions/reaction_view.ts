/*
 * Reacts to the latest post of a thread or of the current channel, and notes the emoji as recently
 * used. The post is looked up in the store first; the request and the recent emoji follow only if
 * one is found.
 */
import type { AsyncOperation } from "@/actions/conventions";
import { addReaction } from "@/actions/reactions";
import { getPost, getPostIdsInCurrentChannel, makeGetPostIdsForThread } from "@/selectors/posts";
import { ViewTypes } from "@/state/constants/view";
import type { ActionRecord } from "@/state/types/actions";
import type { ReactionRecord } from "@/state/types/posts";
import type { StoreState } from "@/state/types/store";
import { isPostEphemeral, isPostPendingOrFailed } from "@/utils/post_utils";

export const addRecentEmoji = (emoji: string): ActionRecord => ({ type: ViewTypes.ADD_RECENT_EMOJI, emoji });

const getPostIdsForThread = makeGetPostIdsForThread();

function getLatestPostId(state: StoreState, rootId: string): string | undefined {
  const postIds = rootId ? getPostIdsForThread(state, rootId) : getPostIdsInCurrentChannel(state);
  // The first match is returned, so the ids must come newest first; an id whose post isn't stored
  // is passed over.
  return postIds?.find((id) => {
    const post = getPost(state, id);
    // The server knows nothing of the others.
    return post && !isPostPendingOrFailed(post) && !isPostEphemeral(post);
  });
}

/** Reacts to the latest post of the thread or, without one, of the current channel. */
export function addReactionToLatestPost(emojiName: string, rootId = ""): AsyncOperation<ReactionRecord> {
  return async (dispatch, getState) => {
    const postId = getLatestPostId(getState(), rootId);
    // Leaving here also keeps the emoji from becoming a recent one.
    if (!postId) return { error: new Error("There is no post to react to.") };
    // Not awaited, so the emoji is noted before the server answers and even if it refuses.
    const reaction = dispatch(addReaction(postId, emojiName));
    dispatch(addRecentEmoji(emojiName));
    return reaction;
  };
}
