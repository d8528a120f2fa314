/*
 * Runs the search actions against a test team and compares the visible results with the requests
 * that reached the server. Besides paging, it covers races, in which a delayed answer meets a
 * newer search, mentions or a cleared box, and failures, which must leave earlier results in
 * place. Flagged and pinned posts are checked together with the channels that are loaded for them.
 */
import { expect, test, vi } from "vitest";
import { flagPost } from "@/actions/posts/posts";
import { getPosts } from "@/actions/posts/received_posts";
import * as actions from "@/actions/search/search";
import { startTestTeam } from "@/testing/test_team";
import { getSearchResults } from "@/unused/selectors/posts";

/**
 * One session serves all tests below, which is why several of them begin with a search of their
 * own.
 */
const session = await startTestTeam();
const SEARCHING = { path: "/teams/*/posts/search" };

const search = (terms: string) => session.run(actions.searchPosts(session.getTeamId(), terms, false, false));
const getMore = () => session.store.dispatch(actions.getMorePostsForSearch());
/**
 * Lower case lets the tests look for a word however the message spells it.
 */
const getResults = () =>
  getSearchResults(session.store.getState()).map((post) => post?.message.toLowerCase());

test("a search is read on page by page to its end", async () => {
  const { order } = await search("harbour");
  expect(getResults()).toHaveLength(order.length);
  // The loop ends when getMore resolves to an empty record, or to a result without data.
  while ((await getMore()).data) {}
  // The set counts distinct messages, so a page that merely repeated the first wouldn't pass.
  expect(new Set(getResults()).size).toBeGreaterThan(order.length);
  expect(getResults().filter((message) => !message?.includes("harbour"))).toEqual([]);
  const pages = (await session.server.requests(SEARCHING)).map(({ body }) => body);
  // The index in the list is the expected page: the first request asks for page 0, the next for
  // page 1, each with 20 posts.
  expect(pages).toEqual(pages.map((_, page) => expect.objectContaining({ page, per_page: 20 })));
});

// The columns are the title, the slow action, the one that overtakes it and the word expected in
// each result; undefined stands for an empty list.
test.each<[string, () => Promise<unknown>, () => Promise<unknown>, string | undefined]>([
  ["a newer search", () => search("harbour"), () => search("berth"), "berth"],
  ["the recent mentions", () => search("harbour"), () => session.run(actions.getRecentMentions()), "@mara"],
  ["an emptied search box", () => search("harbour"), () => session.run(actions.clearSearch()), undefined],
  ["a newer search, while more is loaded", getMore, () => search("berth"), "berth"],
])("a slow answer doesn't replace the results of %s", async (_what, startSlow, startNext, word) => {
  await search("tide");
  await session.server.delayNext(SEARCHING, 100);
  const slow = startSlow();
  // The two requests are the one for tide and the slow one. Waiting for the second makes sure that
  // the slow action has asked before the next one starts.
  await vi.waitFor(async () => expect(await session.server.requests(SEARCHING)).toHaveLength(2));
  await startNext();
  const results = getResults();
  // Only after the slow answer has come in can the comparison below show that it changed nothing.
  await slow;
  expect(getResults()).toEqual(results);
  expect(results.every((message) => word && message?.includes(word))).toBe(true);
  // An empty list passes the check above for any word, so this line tells found results from none.
  expect(results.length > 0).toBe(word !== undefined);
  expect(session.entities.search.isSearchGettingMore).toBe(false);
});

test("a next page of the old words doesn't get in the way of a new search", async () => {
  await search("harbour");
  await session.server.delayNext(SEARCHING, 100);
  const next = search("berth");
  // The search for berth is still under way, so getMore must do nothing, not ask for page 1 of
  // harbour.
  expect(await getMore()).toEqual({});
  await next;
  expect(getResults()[0]).toContain("berth");
});

test("flagged and pinned posts are listed, each with its channel", async () => {
  const { id } = session.getChannel("engineering");
  const { order } = await session.run(getPosts(id));
  await session.run(flagPost(`${order[0]}`));
  // Flagging goes through the outbox; the list of flagged posts is requested once that is empty.
  await vi.waitFor(() => expect(session.store.getState().offline.outbox).toEqual([]));
  // Leaving the channel in the store means that loading the posts has to bring the membership
  // back.
  session.store.dispatch({ type: "LEAVE_CHANNEL", data: { id } });

  await session.run(actions.getFlaggedPosts());
  await session.run(actions.getPinnedPosts(id));
  const { search: found, channels, posts } = session.entities;
  expect(found.flagged).toContain(order[0]);
  expect(found.pinned[id]?.map((postId) => posts.posts[postId]?.is_pinned)).toContain(true);
  expect(channels.myMembers[id]).toBeDefined();
});

test("a failed search says so and leaves the results alone", async () => {
  await search("harbour");
  const results = getResults();
  await session.server.failNext(SEARCHING);
  // The store is used directly here because the error in the result is needed for the comparison.
  const { error } = await session.store.dispatch(
    actions.searchPosts(session.getTeamId(), "berth", false, false),
  );
  expect(session.store.getState().requests.search.searchPosts).toEqual({ status: "failure", error });
  expect(getResults()).toEqual(results);
});
