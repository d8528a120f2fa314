/*
 * Adds, removes and loads the reactions of posts, and reacts to the latest post of a channel or
 * thread. Requests go through callServer, whose records turn the answer into store actions. For a
 * reaction by text, getLatestPostId picks the post from the store, then react sends the request
 * and notes the emoji as recent.
 */
import { type AsyncOperation, callServer, confirm } from "@/actions/conventions";
import { getCustomEmojiByName, getCustomEmojisByName, systemEmojis } from "@/actions/posts/emojis";
import { Vadivi4 } from "@/client/vadivi4";
import { isPostEphemeral, isPostPendingOrFailed } from "@/model/posts/post_utils";
import type { ReactionRecord } from "@/model/types/posts";
import { getCurrentUserId } from "@/selectors/common";
import * as selectors from "@/selectors/emojis";
import { getPost, getPostIdsInChannel, makeGetPostIdsForThread } from "@/selectors/posts";
import { PostTypes } from "@/state/action_types/posts";
import { ViewActionTypes } from "@/state/action_types/views";
import type { ActionRecord } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import type { DraftPlace } from "@/state/types/views";

export const addReaction = (postId: string, emojiName: string) =>
  callServer({
    // The user id is read when the operation runs, not when it is created.
    call: (_dispatch, getState) => Vadivi4.addReaction(getCurrentUserId(getState()), postId, emojiName),
    records: (data) => [{ type: PostTypes.RECEIVED_REACTION, data }],
  });

export const removeReaction = (postId: string, emoji_name: string) =>
  callServer({
    call: (_dispatch, getState) =>
      confirm(Vadivi4.removeReaction(getCurrentUserId(getState()), postId, emoji_name)),
    // The reply isn't used here, so the deleted reaction is rebuilt from the arguments and the
    // current user.
    records: (_done, getState) => {
      const data = { user_id: getCurrentUserId(getState()), post_id: postId, emoji_name };
      return [{ type: PostTypes.REACTION_DELETED, data }];
    },
  });

/** Whether there is anything left to ask the server about an emoji. */
function isKnown(state: StoreState, name: string): boolean {
  // A name counts as known also when it is listed as nonexistent, which spares a repeated question
  // about it.
  return (
    systemEmojis.has(name) ||
    state.entities.emojis.nonExistentEmoji.has(name) ||
    selectors.getCustomEmojisByName(state).has(name)
  );
}

export const getReactionsForPost = (postId: string) =>
  callServer({
    call: async (dispatch, getState) => {
      const reactions = await Vadivi4.getReactionsForPost(postId);
      // Many reactions share an emoji: five of them with two names lead to two names at most in
      // the request below.
      const names = new Set(reactions.map((reaction) => reaction.emoji_name));
      // This isn't awaited, so the reactions are returned without waiting for their emojis.
      dispatch(getCustomEmojisByName([...names].filter((name) => !isKnown(getState(), name))));
      return reactions;
    },
    records: (data) => [{ type: PostTypes.RECEIVED_REACTIONS, data, postId }],
  });

export function getCustomEmojiForReaction(name: string): AsyncOperation<unknown> {
  return async (dispatch, getState) =>
    isKnown(getState(), name) ? { data: true } : dispatch(getCustomEmojiByName(name));
}

export const addRecentEmoji = (emoji: string): ActionRecord => ({
  type: ViewActionTypes.ADD_RECENT_EMOJI,
  emoji,
});

/** Adds a reaction. Its emoji is the latest used from now on, whatever the server says. */
export function react(postId: string, emojiName: string): AsyncOperation<ReactionRecord> {
  return async (dispatch) => {
    // Awaiting here would hold back the recent emoji until the server has answered. The promise is
    // returned instead, so the caller still gets the result of the request.
    const reaction = dispatch(addReaction(postId, emojiName));
    dispatch(addRecentEmoji(emojiName));
    return reaction;
  };
}

const getPostIdsForThread = makeGetPostIdsForThread();

function getLatestPostId(state: StoreState, { channelId, rootId }: DraftPlace): string | undefined {
  // An empty rootId means the channel itself.
  const postIds = rootId ? getPostIdsForThread(state, rootId) : getPostIdsInChannel(state, channelId);
  // The first match wins, so the ids must come newest first. With sending, notice, latest and
  // root, the first two are refused and latest is returned. Ids without a stored post are skipped
  // as well.
  return postIds?.find((id) => {
    const post = getPost(state, id);
    // The server knows nothing of the others.
    return post && !isPostPendingOrFailed(post) && !isPostEphemeral(post);
  });
}

/** Reacts to the latest post of the place where it was written. An empty name is no reaction. */
export function addReactionToLatestPost(
  emojiName: string,
  place: DraftPlace,
): AsyncOperation<ReactionRecord | undefined> {
  return async (dispatch, getState) => {
    // Returning before react keeps the empty name out of both the request and the recent emojis.
    if (emojiName === "") {
      return { data: undefined };
    }
    const postId = getLatestPostId(getState(), place);
    return postId
      ? dispatch(react(postId, emojiName))
      : { error: new Error("There is no post to react to.") };
  };
}
