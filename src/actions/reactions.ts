/*
 * Adds and removes the user's reactions, and loads those of a post together with custom emojis not
 * yet known. Adding and removing share changeReaction, which compares the server's answer with the
 * reaction changes that came in meanwhile before it stores anything. Loading a post's reactions
 * filters their emoji names through isKnown, so that settled names aren't asked about again.
 */
import { type AsyncOperation, callServer, confirm } from "@/actions/conventions";
import { getCustomEmojiByName, getCustomEmojisByName, systemEmojis } from "@/actions/emojis";
import { askWithChanges, isSameReaction, type ReactionChange } from "@/actions/live_reactions";
import { Vadivi4 } from "@/client/vadivi4";
import { getCurrentUserId } from "@/selectors/common";
import { getCustomEmojisByName as selectCustomEmojisByName } from "@/selectors/emojis";
import { PostTypes } from "@/state/action_types/posts";
import type { StoreState } from "@/state/types/store";

/**
 * Stores what the user has changed, unless the server has told of it before it answered: then the user may have
 * changed their mind since.
 */
function changeReaction<Reply>(
  ask: (userId: string) => Promise<Reply>,
  toChange: (userId: string, reply: Reply) => ReactionChange,
) {
  // Carries the changes from call to records, so call must have finished first. Each use of
  // changeReaction has its own variable.
  let changes: ReactionChange[] = [];
  return callServer({
    call: async (_dispatch, getState) => {
      const reply = await askWithChanges(() => ask(getCurrentUserId(getState())));
      changes = reply.changes;
      return reply.answer;
    },
    records: (reply, getState) => {
      const change = toChange(getCurrentUserId(getState()), reply);
      // If the user adds a reaction and a change to that same reaction arrives before the answer,
      // no record is made and the state from that change stands. Changes to other reactions don't
      // matter here.
      return changes.some(({ data }) => isSameReaction(data, change.data)) ? [] : [change];
    },
  });
}

export const addReaction = (postId: string, emojiName: string) =>
  changeReaction(
    (userId) => Vadivi4.addReaction(userId, postId, emojiName),
    (_userId, data) => ({ type: PostTypes.RECEIVED_REACTION, data }),
  );

export const removeReaction = (postId: string, emojiName: string) =>
  changeReaction(
    (userId) => confirm(Vadivi4.removeReaction(userId, postId, emojiName)),
    (user_id) => ({
      type: PostTypes.REACTION_DELETED,
      data: { user_id, post_id: postId, emoji_name: emojiName },
    }),
  );

/** Whether there is anything left to ask the server about an emoji. */
function isKnown(state: StoreState, name: string): boolean {
  // A name recorded as nonexistent is settled too, and isn't asked about again.
  return (
    systemEmojis.has(name) ||
    state.entities.emojis.nonExistentEmoji.has(name) ||
    selectCustomEmojisByName(state).has(name)
  );
}

export const getReactionsForPost = (postId: string) =>
  callServer({
    call: async (dispatch, getState) => {
      const reactions = await Vadivi4.getReactionsForPost(postId);
      // The set drops repeated names, so ten reactions with one emoji ask for it once.
      const names = new Set(reactions.map((reaction) => reaction.emoji_name));
      // Not awaited: the reactions don't wait for their emojis to arrive.
      dispatch(getCustomEmojisByName([...names].filter((name) => !isKnown(getState(), name))));
      return reactions;
    },
    records: (data) => [{ type: PostTypes.RECEIVED_REACTIONS, data, postId }],
  });

export function getCustomEmojiForReaction(name: string): AsyncOperation<unknown> {
  // A known name resolves at once, without a request.
  return async (dispatch, getState) =>
    isKnown(getState(), name) ? { data: true } : dispatch(getCustomEmojiByName(name));
}
