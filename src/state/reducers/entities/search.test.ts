/*
 * Runs short lists of actions through the search reducer and compares the part of the state that
 * each case is about. Small builders make the actions, so that a row of the table shows little
 * more than ids, terms and the expected outcome.
 */
import { expect, test } from "vitest";
import type { SearchState } from "@/model/types/search";
import { searchReducer } from "@/state/reducers/entities/search";
import { buildPost } from "@/state/seed_state";
import type { ActionRecord } from "@/state/types/actions";

/**
 * Every id gets the same matched word, so results and matches can both be foretold from the order
 * alone.
 */
const found = (order: string[], isGettingMore = false): ActionRecord => ({
  type: "RECEIVED_SEARCH_POSTS",
  data: { order, posts: {}, matches: Object.fromEntries(order.map((id) => [id, ["word"]])) },
  isGettingMore,
});

const flags = (...names: string[]) =>
  names.map((name) => ({ user_id: "me", category: "flagged_post", name, value: "true" }));

const received = (id: string, is_pinned: boolean): ActionRecord => ({
  type: "RECEIVED_POST",
  data: buildPost({ id, is_pinned }),
});

/**
 * The order is given as x, y, z, while the reducer stores it reversed; the cases below therefore
 * expect z, y, x as the untouched list.
 */
const pins: ActionRecord = {
  type: "RECEIVED_SEARCH_PINNED_POSTS",
  data: { channelId: "town", pinned: { order: ["x", "y", "z"], posts: {} } },
};

const searched = (terms: string, is_or_search = false): ActionRecord => ({
  type: "RECEIVED_SEARCH_TERM",
  data: {
    teamId: "team",
    params: { terms, is_or_search, page: 0, per_page: 20, include_deleted_channels: false },
    isEnd: true,
  },
});

// Each row holds a title, the actions in the order they are reduced, and only those fields of the
// state that matter to it.
test.each<[string, ActionRecord[], Partial<SearchState>]>([
  [
    "a further page adds what is new",
    [found(["a", "b"]), found(["b", "c"], true)],
    { results: ["a", "b", "c"], matches: { a: ["word"], b: ["word"], c: ["word"] } },
  ],
  [
    "a new search replaces the old one",
    [found(["a", "b"]), { type: "RECEIVED_SEARCH_POSTS", data: { order: ["c"], posts: {} } }],
    { results: ["c"], matches: {} },
  ],
  [
    "new flags come first, the last of them foremost",
    [
      { type: "RECEIVED_SEARCH_FLAGGED_POSTS", data: { order: ["a"], posts: {} } },
      { type: "RECEIVED_PREFERENCES", data: [...flags("b", "a"), undefined, ...flags("c")] },
    ],
    { flagged: ["c", "b", "a"] },
  ],
  [
    "removed flags go, and a mere confirmation changes nothing",
    [
      { type: "RECEIVED_PREFERENCES", data: flags("a", "b", "c") },
      { type: "DELETED_PREFERENCES", data: flags("a", "c") },
      { type: "DELETED_PREFERENCES" },
    ],
    { flagged: ["b"] },
  ],
  [
    "pinned posts are listed newest first",
    [pins, received("new", true)],
    { pinned: { town: ["new", "z", "y", "x"] } },
  ],
  [
    "an edited pinned post stays in its place",
    [pins, received("y", true)],
    { pinned: { town: ["z", "y", "x"] } },
  ],
  ["an unpinned post goes", [pins, received("y", false)], { pinned: { town: ["z", "x"] } }],
  ["a post of another channel pins nothing", [received("y", false)], { pinned: {} }],
  [
    "a repeated search keeps its place",
    [searched("tea"), searched("milk"), searched("tea", true)],
    {
      recent: {
        team: [
          { terms: "tea", isOrSearch: true },
          { terms: "milk", isOrSearch: false },
        ],
      },
    },
  ],
  [
    "a further page is being loaded",
    [{ type: "SEARCH_POSTS_REQUEST", isGettingMore: true }],
    { isSearchGettingMore: true, isSearchingTerm: false },
  ],
])("%s", (_title, records, expected) => {
  // Reducing an undefined state with an action that no handler knows yields the initial state of
  // every slice.
  const state = records.reduce(searchReducer, searchReducer(undefined, { type: "do_nothing" }));
  // The expected fields are laid over the actual state, so fields that a row does not name are
  // compared with themselves and cannot fail. A named field is compared whole: an extra channel
  // under pinned would break the case.
  expect(state).toEqual({ ...state, ...expected });
});
