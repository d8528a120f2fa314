/*
 * Finds the newest post that the server can know, reacts to it and remembers the emoji as recently
 * used.
 */
import type { AsyncOperation } from "@/actions/conventions";
import { addReaction } from "@/actions/posts/reactions";
import { isPostEphemeral, isPostPendingOrFailed } from "@/model/posts/post_utils";
import type { ReactionRecord } from "@/model/types/posts";
import { getPost, getPostIdsInCurrentChannel, makeGetPostIdsForThread } from "@/selectors/posts";
import { ViewActionTypes } from "@/state/action_types/views";
import type { ActionRecord } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

export const addRecentEmoji = (emoji: string): ActionRecord => ({
  type: ViewActionTypes.ADD_RECENT_EMOJI,
  emoji,
});

const getPostIdsForThread = makeGetPostIdsForThread();

function getLatestPostId(state: StoreState, rootId: string): string | undefined {
  // An empty root id means the channel. The search below takes the first fitting id, so both lists
  // must come newest first; a list that isn't there gives undefined.
  const postIds = rootId ? getPostIdsForThread(state, rootId) : getPostIdsInCurrentChannel(state);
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
    if (!postId) {
      // Returned, not thrown, and no emoji is remembered in this case.
      return { error: new Error("There is no post to react to.") };
    }
    // Not awaited, so the emoji counts as recent at once, even if the reaction is refused later.
    // The caller gets the outcome through the returned promise.
    const reaction = dispatch(addReaction(postId, emojiName));
    dispatch(addRecentEmoji(emojiName));
    return reaction;
  };
}
