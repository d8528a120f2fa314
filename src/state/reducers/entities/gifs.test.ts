/*
 * Runs sequences of actions through the gifs reducer and checks the slices that result. One test
 * covers the paging of a search, the other the two shapes in which categories are held.
 */
import { expect, test } from "vitest";
import { gifsReducer } from "@/state/reducers/entities/gifs";
import type { ActionRecord } from "@/state/types/actions";

/**
 * The first call with an undefined state yields the initial slices, and the records are then
 * applied in the order given.
 */
const reduce = (...records: ActionRecord[]) =>
  records.reduce(gifsReducer, gifsReducer(undefined, { type: "do_nothing" }));

/**
 * Without a size both sides are undefined, which makes the picture one that cannot be drawn.
 */
const gif = (gfyId: string, size?: number) => ({ gfyId, width: size, height: size });

test("pages of a search add up, without pictures of unknown size", () => {
  const page = (currentPage: number, ...gfycats: ReturnType<typeof gif>[]): ActionRecord => ({
    type: "RECEIVE_SEARCH",
    searchText: "cat",
    gfycats,
    count: gfycats.length,
    found: 4,
    start: 0,
    currentPage,
    cursor: "next",
  });
  // After page 1 the count is 0 + 2, after page 2 it is 1 held item + 1 received, so 2 of 4 found
  // and more remain.
  const { resultsByTerm } = reduce(
    { type: "REQUEST_SEARCH", searchText: "cat" },
    page(1, gif("a", 10), gif("b")),
    page(2, gif("c", 10)),
  ).search;
  expect(resultsByTerm?.cat).toMatchObject({
    isFetching: false,
    items: ["a", "c"],
    pages: { 1: ["a", "b"], 2: ["c"] },
    // Those that were left out count only within their own page.
    moreRemaining: true,
  });
});

test("lists of categories add up, while the look-up holds the last", () => {
  const receive = (tag: string): ActionRecord => ({
    type: "CATEGORIES_LIST_RECEIVED",
    cursor: "",
    tags: [
      { tag, gfycats: [gif(tag, 10)] },
      { tag: "empty", gfycats: [] },
    ],
  });
  // The tag without pictures is missing from the list and the look-up, as there is no first
  // picture to show for it.
  const { categories } = reduce(receive("happy"), receive("sad"));
  expect(categories.tagsList?.map(({ tagName }) => tagName)).toEqual(["happy", "sad"]);
  expect(categories).toMatchObject({ tagsDict: { sad: true }, hasMore: false });
});
