/*
 * Checks which emoji name comes first for a term; the last term has 35 letters, past the limit of
 * 32.
 */
import { beforeAll, expect, test } from "vitest";
import { getEmojiSearch, loadEmojiSearch } from "@/selectors/emoji_search";
import { seedState } from "@/state/seed_state";

// Without the library only beginnings match, and "grining" could not find "grinning".
beforeAll(loadEmojiSearch);

test.each([
  ["x", "x"],
  ["Heart", "heart"],
  ["grining", "grinning"],
  ["thumbs up", "thumbsup"],
  ["heart".repeat(7), undefined],
])("a search for %j finds %j first", (term, name) => {
  expect(getEmojiSearch(seedState({}))(term)[0]).toBe(name);
});
