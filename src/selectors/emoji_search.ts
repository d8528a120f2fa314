import type Fuse from "fuse.js";
import { createSelector } from "reselect";
import { getEmojiNames } from "@/selectors/emojis";
import { fetchScript } from "@/utils/fetch_script";

/** Longer ones are no names. */
const LONGEST_TERM = 32;

const OPTIONS = { threshold: 0.3, distance: 100, minMatchCharLength: 2 };

let Search: typeof Fuse | undefined;

/** The library is a script of its own. Until it is there, a name is found by how it begins. */
export async function loadEmojiSearch(): Promise<void> {
  Search = (await fetchScript(() => import("fuse.js"))).default;
}

/** A name that is like the term has one of these in it: there is one more of them than it may have mistakes. */
function cut(term: string): string[] {
  const count = Math.floor(OPTIONS.threshold * term.length) + 1;
  const place = (index: number) => Math.floor((index * term.length) / count);
  return Array.from({ length: count }, (_, index) => term.slice(place(index), place(index + 1)));
}

/**
 * Finds the names that are like a term, the most alike first. To compare all two thousand would take longer than a key
 * may take on a slow phone.
 */
export const getEmojiSearch = createSelector([getEmojiNames], (names) => (term: string): string[] => {
  if (term.length > LONGEST_TERM) {
    return [];
  }
  const wanted = term.toLowerCase();
  if (!Search || wanted.length < OPTIONS.minMatchCharLength) {
    return names.filter((name) => name.startsWith(wanted)).sort((a, b) => a.length - b.length);
  }
  const pieces = cut(wanted);
  const candidates = names.filter((name) => pieces.some((piece) => name.includes(piece)));
  return new Search(candidates, OPTIONS).search(wanted).map(({ item }) => item);
});
