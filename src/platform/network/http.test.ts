/*
 * Checks how `request` ends when things go wrong: no network, time run out, a body cut short and a
 * caller who cancels. Each test puts its own `fetch` in place, and fake timers let minutes pass at
 * once; both are undone after each test.
 */
import { afterEach, expect, it, vi } from "vitest";

import { request } from "./http";

afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

/**
 * Settles only through its signal, so whatever ends a request here must have aborted it.
 */
const neverAnswers = (_url: string, { signal }: { signal: AbortSignal }) =>
  new Promise((_, reject) => signal.addEventListener("abort", () => reject(signal.reason)));

it("hides the many ways in which a browser says that there is no network", async () => {
  vi.stubGlobal("fetch", async () => {
    throw new TypeError("Failed to fetch");
  });
  await expect(request("https://a.example/")).rejects.toThrow(/^Network request failed$/);
});

it("gives up after its time, but not on an upload", async () => {
  vi.useFakeTimers();
  vi.stubGlobal("fetch", neverAnswers);
  const ended: string[] = [];
  // Catching here notes the order of the failures and keeps a rejection from going unhandled.
  const follow = (name: string, answer: Promise<unknown>) => answer.catch(() => ended.push(name));
  follow("ping", request("https://a.example/", { timeout: 3000 }));
  follow("text", request("https://a.example/", { method: "post", body: "{}" }));
  follow("upload", request("https://a.example/", { method: "post", body: new FormData() }));
  await vi.advanceTimersByTimeAsync(3000);
  expect(ended).toEqual(["ping"]);
  // The clock now stands at 123 seconds, well past the 30 that the text request gets by default.
  // The upload has a form as its body and no `timeout`, so no timer runs for it.
  await vi.advanceTimersByTimeAsync(120_000);
  expect(ended).toEqual(["ping", "text"]);
});

it("takes no part of an answer for the whole", async () => {
  vi.useFakeTimers();
  const text = () => new Promise((resolve) => setTimeout(() => resolve('{"posts":'), 3000));
  vi.stubGlobal("fetch", async () => ({ ok: true, status: 200, headers: new Headers(), url: "", text }));
  // The body resolves in the same millisecond as the limit, but the limit's timer was set first
  // and fires first. The expectation is attached before the clock moves, so the rejection finds a
  // handler.
  const answer = expect(request("https://a.example/", { timeout: 3000 })).rejects.toThrow(/^Network/);
  await vi.advanceTimersByTimeAsync(3000);
  await answer;
});

it("ends with its caller's signal", async () => {
  vi.stubGlobal("fetch", neverAnswers);
  const caller = new AbortController();
  const running = request("https://a.example/", { signal: caller.signal });
  caller.abort();
  await expect(running).rejects.toThrow("cancelled");

  // An aborted signal sends no second event, so the request has to look at it before it starts to
  // wait.
  vi.stubGlobal("navigator", { onLine: false });
  const late = request("https://a.example/", { signal: caller.signal, waitsForConnectivity: true });
  await expect(late).rejects.toThrow("cancelled");
});
