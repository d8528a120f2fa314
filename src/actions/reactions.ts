import { type AsyncOperation, callServer, confirm } from "@/actions/conventions";
import { getCustomEmojiByName, getCustomEmojisByName, systemEmojis } from "@/actions/emojis";
import { Vadivi4 } from "@/client/vadivi4";
import { getCurrentUserId } from "@/selectors/common";
import { getCustomEmojisByName as selectCustomEmojisByName } from "@/selectors/emojis";
import { PostTypes } from "@/state/action_types/posts";
import type { StoreState } from "@/state/types/store";

export const addReaction = (postId: string, emojiName: string) =>
  callServer({
    call: (_dispatch, getState) => Vadivi4.addReaction(getCurrentUserId(getState()), postId, emojiName),
    records: (data) => [{ type: PostTypes.RECEIVED_REACTION, data }],
  });

export const removeReaction = (postId: string, emojiName: string) =>
  callServer({
    call: (_dispatch, getState) =>
      confirm(Vadivi4.removeReaction(getCurrentUserId(getState()), postId, emojiName)),
    records: (_status, getState) => [
      {
        type: PostTypes.REACTION_DELETED,
        data: { user_id: getCurrentUserId(getState()), post_id: postId, emoji_name: emojiName },
      },
    ],
  });

/** Whether there is anything left to ask the server about an emoji. */
function isKnown(state: StoreState, name: string): boolean {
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
      const names = new Set(reactions.map((reaction) => reaction.emoji_name));
      dispatch(getCustomEmojisByName([...names].filter((name) => !isKnown(getState(), name))));
      return reactions;
    },
    records: (data) => [{ type: PostTypes.RECEIVED_REACTIONS, data, postId }],
  });

export function getCustomEmojiForReaction(name: string): AsyncOperation<unknown> {
  return async (dispatch, getState) =>
    isKnown(getState(), name) ? { data: true } : dispatch(getCustomEmojiByName(name));
}
