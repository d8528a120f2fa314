import Fuse from "fuse.js";
import { createSelector } from "reselect";
import { getEmojiNames } from "@/selectors/emojis";

/** Longer ones are no names. */
const LONGEST_TERM = 32;

const OPTIONS = { threshold: 0.3, distance: 100, minMatchCharLength: 2 };

/** Finds the names that are like a term, the most alike first. */
export const getEmojiSearch = createSelector([getEmojiNames], (names) => {
  const index = new Fuse(names, OPTIONS);
  return (term: string): string[] =>
    term.length > LONGEST_TERM ? [] : index.search(term.toLowerCase()).map(({ item }) => item);
});
