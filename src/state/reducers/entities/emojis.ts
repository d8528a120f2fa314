/*
 * Keeps custom emoji by id, and beside them the names that turned out to belong to none. Emoji
 * that are loaded go into the first slice and take their names out of the second. Those that come
 * along with posts only fill gaps in the first, and clearing empties both.
 */
import { combineReducers } from "redux";
import type { CustomEmojiRecord, EmojisState } from "@/model/types/emojis";
import type { PostRecord } from "@/model/types/posts";
import { EmojiTypes } from "@/state/action_types/emojis";
import { createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { onReceivedPosts } from "@/state/reducers/post_handlers";
import { withItems, withoutKey } from "@/state/reducers/records";

type CustomEmojis = EmojisState["customEmoji"];
type Names = EmojisState["nonExistentEmoji"];

/**
 * Shared as the initial and the cleared value, so it must not be changed in place; the handlers
 * below copy a set before they touch it.
 */
const NO_NAMES: Names = new Set();

const getId = (emoji: CustomEmojiRecord) => emoji.id;

/** A post's own copy of an emoji may be older than the one that is held. */
function addMissing(emojis: CustomEmojis, posts: PostRecord[]): CustomEmojis {
  const received = posts.flatMap((post) => post.metadata?.emojis ?? []);
  // Held emoji are filtered out beforehand, since `withItems` would put the post's copy in their
  // place.
  return withItems(
    emojis,
    received.filter((emoji) => !emojis[emoji.id]),
    getId,
  );
}

function withoutNames(names: Names, emojis: CustomEmojiRecord[] = []): Names {
  const rest = new Set(names);
  for (const emoji of emojis) {
    rest.delete(emoji.name);
  }
  // Names are only ever deleted from the copy, so an equal size means that nothing changed. The
  // old set is then returned, and whoever compares by reference sees no change.
  return rest.size === names.size ? names : rest;
}

const customEmoji = createReducer<CustomEmojis>(NOTHING, {
  [EmojiTypes.RECEIVED_CUSTOM_EMOJI]: (state, { data }) => withItems(state, [data], getId),
  [EmojiTypes.RECEIVED_CUSTOM_EMOJIS]: (state, { data = [] }) => withItems(state, data, getId),
  [EmojiTypes.DELETED_CUSTOM_EMOJI]: (state, { data }) => withoutKey(state, data.id),
  ...onReceivedPosts(addMissing),
  [EmojiTypes.CLEAR_CUSTOM_EMOJIS]: () => NOTHING,
});

const nonExistentEmoji = createReducer(NO_NAMES, {
  // A known name gives back the same set; a new one goes into a copy, never into the held state.
  [EmojiTypes.CUSTOM_EMOJI_DOES_NOT_EXIST]: (state, { data }) =>
    state.has(data) ? state : new Set(state).add(data),
  [EmojiTypes.RECEIVED_CUSTOM_EMOJI]: (state, { data }) => withoutNames(state, [data]),
  [EmojiTypes.RECEIVED_CUSTOM_EMOJIS]: (state, { data }) => withoutNames(state, data),
  [EmojiTypes.CLEAR_CUSTOM_EMOJIS]: () => NO_NAMES,
});

export const emojisReducer = combineReducers({ customEmoji, nonExistentEmoji });
