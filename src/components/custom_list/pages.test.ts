/*
 * Checks the paging of lists and the search on top of it against a fake server that records each
 * question and answers on demand. Since the tests choose the order of the answers, they can look
 * at the state while a page is under way and let an older answer come last. Fake timers stand in
 * for the delay before a search is sent.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { byNumber, createPages, inOnePage } from "@/components/custom_list/pages";
import { createSearchedPages } from "@/components/custom_list/searched_pages";
import type { ActionResult } from "@/state/types/actions";

type Answer = ActionResult<string[]>;

/** Answers each question when the test says so. */
function createServer() {
  const asked: { question: number | string; answer: (answer: Answer) => void }[] = [];
  return {
    ask: (question: number | string) =>
      new Promise<Answer>((answer) => void asked.push({ question, answer })),
    questions: () => asked.map(({ question }) => question),
    async answer(question: number | string, ...names: string[]) {
      // Takes the latest of equal questions: after a refresh or a retry the same page has been
      // asked for twice, and the earlier promise is already settled.
      asked.findLast((one) => one.question === question)?.answer({ data: names });
      // Moves no time, but lets the promise callbacks run, so that the pages have taken in the
      // answer before the test goes on.
      await vi.advanceTimersByTimeAsync(0);
    },
    async fail(question: number | string) {
      asked.findLast((one) => one.question === question)?.answer({ error: { message: "Gone." } });
      await vi.advanceTimersByTimeAsync(0);
    },
  };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test("pages follow each other without doubles, one at a time, until one is empty", async () => {
  const server = createServer();
  const pages = createPages(byNumber(server.ask));
  pages.start();
  pages.loadMore();
  await server.answer(0, "ada", "bo");
  expect(pages.get()).toEqual({ items: ["ada", "bo"], status: "idle" });

  // The first call asks for page 1. The other two find the status "loading" and are dropped, which
  // is why the questions below are just 0, 1 and 2.
  pages.loadMore();
  pages.loadMore();
  pages.refresh();
  // "bo" is on both pages and is kept once, in its first place.
  await server.answer(1, "bo", "cy");
  expect(pages.get().items).toEqual(["ada", "bo", "cy"]);
  pages.loadMore();
  // An empty page has no next place, so the status turns "complete" and the `loadMore` after it
  // asks nothing.
  await server.answer(2);
  pages.loadMore();
  expect(pages.get()).toEqual({ items: ["ada", "bo", "cy"], status: "complete" });
  expect(server.questions()).toEqual([0, 1, 2]);

  pages.refresh();
  expect(pages.get().items).toEqual(["ada", "bo", "cy"]);
  // The first page of a refresh replaces the three old names instead of being added to them.
  await server.answer(0, "al");
  expect(pages.get()).toEqual({ items: ["al"], status: "idle" });
});

test("after a failure it asks again for what has failed", async () => {
  const server = createServer();
  const pages = createPages(byNumber(server.ask));
  pages.start();
  await server.fail(0);
  expect(pages.get()).toEqual({ items: [], status: "failed" });
  // Nothing is loaded yet, so this starts over with page 0.
  pages.retry();
  await server.answer(0, "ada");
  pages.loadMore();
  await server.fail(1);
  expect(pages.get()).toEqual({ items: ["ada"], status: "failed" });
  // With "ada" loaded it goes on from page 1, because a failed page names itself as the next one.
  pages.retry();
  expect(server.questions()).toEqual([0, 0, 1, 1]);
});

test("only the last search is shown, and what was there before it comes back at once", async () => {
  const server = createServer();
  const list = createSearchedPages(byNumber(server.ask), (term) => inOnePage(() => server.ask(term)));
  const shown = () => list.shown.get().pages.get();
  list.start();
  await server.answer(0, "ada", "bo");

  list.search("A");
  list.search("An");
  // Long enough for "An" to be sent, while "A" was replaced before its time came and is never
  // asked for.
  await vi.advanceTimersByTimeAsync(100);
  list.search("Ann");
  expect(shown()).toEqual({ items: [], status: "waiting" });
  await vi.advanceTimersByTimeAsync(100);
  expect(server.questions()).toEqual([0, "an", "ann"]);
  await server.answer("ann", "anna");
  // The answer to the older search arrives last and must not push out "anna".
  await server.answer("an", "andy");
  expect(shown()).toEqual({ items: ["anna"], status: "complete" });

  list.search("");
  expect(shown()).toEqual({ items: ["ada", "bo"], status: "idle" });
  // Cleared again at once, so "x" is not sent even after the delay.
  list.search("x");
  list.search("");
  await vi.advanceTimersByTimeAsync(100);
  expect(server.questions()).toEqual([0, "an", "ann"]);
});

test("while the user looks through what is loaded, no more is asked for", async () => {
  const server = createServer();
  const list = createSearchedPages(byNumber(server.ask));
  const loadMore = () => list.shown.get().pages.loadMore();
  list.start();
  await server.answer(0, "ada", "bo");
  list.search("a");
  // With a search term set, this must not fetch page 1; once the term is cleared, the same call
  // does.
  loadMore();
  expect(server.questions()).toEqual([0]);
  list.search("");
  loadMore();
  expect(server.questions()).toEqual([0, 1]);
});
