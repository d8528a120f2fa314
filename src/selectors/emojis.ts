import { createSelector } from "reselect";
import { EmojiIndicesByAlias } from "@/model/emojis/emoji_data";
import type { CustomEmojiRecord } from "@/model/types/emojis";
import { getConfig } from "@/selectors/general";
import type { StoreState } from "@/state/types/store";

type EmojisById = Readonly<Record<string, CustomEmojiRecord>>;

const NO_EMOJIS: EmojisById = {};

/** Those that users have made, by id. */
export function getCustomEmojis(state: StoreState): EmojisById {
  return getConfig(state).EnableCustomEmoji === "true" ? state.entities.emojis.customEmoji : NO_EMOJIS;
}

export const getCustomEmojisByName = createSelector(
  [getCustomEmojis],
  (emojis): ReadonlyMap<string, CustomEmojiRecord> =>
    new Map(Object.values(emojis).map((emoji) => [emoji.name, emoji])),
);

/** Every name that stands for an emoji: those of the built-in ones, then those that users have made. */
export const getEmojiNames = createSelector([getCustomEmojisByName], (customEmojis): readonly string[] => [
  ...new Set([...EmojiIndicesByAlias.keys(), ...customEmojis.keys()]),
]);

export const getSortedEmojiNames = createSelector([getEmojiNames], (names) => [...names].sort());
