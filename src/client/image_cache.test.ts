/*
 * Runs the picture cache against a file system and a transport that exist only in memory. A
 * download asks the cache's own `toPath` for its place, writes into `files` and leaves its request
 * in `requests`, while `answer` sets the content type or the error of the reply. The tests share
 * these three, so they are reset before each one.
 */
import { beforeAll, beforeEach, describe, expect, it, vi } from "vitest";

import { getDownloadHeaders } from "@/client/download_headers";
import { ImageDownloadCache } from "@/client/image_cache";
import { Vadivi4 } from "@/client/vadivi4";
import { loadMediaTypes } from "@/model/files/file_extensions";
import type { DownloadRequest } from "@/platform/network/types/transfer";

/**
 * `vi.mock` is hoisted above the imports, so whatever its factories use has to be created in
 * `vi.hoisted`.
 */
const { files, answer, requests } = vi.hoisted(() => ({
  files: new Map<string, string>(),
  answer: { type: "image/jpeg", error: "" },
  requests: [] as DownloadRequest[],
}));

vi.mock("@/platform/files/file_system", () => ({
  cacheDirectory: "/cache",
  makeDirectory: async () => {},
  stat: async (path: string) => (files.has(path) ? { path, size: 1 } : undefined),
  displayUri: async (path: string) => (files.has(path) ? `file://${path}` : undefined),
  readText: async (path: string) => files.get(path),
  writeText: async (path: string, text: string) => files.set(path, text),
  remove: async (path: string) => files.delete(path),
}));

vi.mock("@/platform/network/transfer", () => ({
  cancelAllTransfers: () => {},
  download: (request: DownloadRequest) => {
    requests.push(request);
    const run = async () => {
      if (answer.error) {
        throw new Error(answer.error);
      }
      const headers = new Headers({ "content-type": answer.type });
      // For text/html the cache's `toPath` throws here, before anything is written to `files`.
      const path = typeof request.toPath === "string" ? request.toPath : request.toPath(headers);
      files.set(path, `picture of ${request.url}`);
      return { path, headers };
    };
    return { result: run(), cancel: () => {} };
  },
}));

const uri = "https://chat.example/picture.png?v=1";

beforeAll(loadMediaTypes);
beforeEach(() => {
  files.clear();
  requests.length = 0;
  Object.assign(answer, { type: "image/jpeg", error: "" });
});

it("downloads a picture once for all who ask, and finds it again under its real type", async () => {
  const told: string[] = [];
  const ask = () => ImageDownloadCache.cache("", uri, (place) => told.push(place));
  const [first, second] = await Promise.all([ask(), ask()]);
  expect(await ask()).toBe(first);
  // The address ends in .png, but the content type image/jpeg decides the extension.
  expect(first).toMatch(/^file:\/\/\/cache\/Images\/\d+\.jpg$/);
  // Three listeners and `second` make four equal places. The third call began after the shared
  // search was over, so it was answered from the note in `files`.
  expect([second, ...told]).toEqual([first, first, first, first]);
  expect(requests).toHaveLength(1);
});

it.each([{ type: "text/html" }, { error: "The server answered 500" }])(
  "gives the address itself after a failure (%j), keeps nothing and tries again",
  async (failure) => {
    Object.assign(answer, failure);
    const listener = vi.fn();
    expect(await ImageDownloadCache.cache("", uri, listener)).toBeUndefined();
    expect(listener).toHaveBeenCalledExactlyOnceWith(uri);
    expect([...files]).toEqual([]);
    await ImageDownloadCache.cache("", uri);
    // A failure leaves neither a note nor a running search behind, so the second call has to
    // download again.
    expect(requests).toHaveLength(2);
  },
);

// With the factor 31, "Aa" and "BB" come to the same sum: 65 * 31 + 97 = 66 * 31 + 66 = 2112. Both
// addresses therefore share a note and a file name, and only the address written in the note tells
// them apart.
it("does not take one picture for another whose address has the same hash", async () => {
  await ImageDownloadCache.cache("", "http://a.test/Aa");
  const other = await ImageDownloadCache.cache("", "http://a.test/BB");
  expect(files.get(other?.replace("file://", "") ?? "")).toBe("picture of http://a.test/BB");
});

it("keeps apart what two pages download at once", async () => {
  const openPage = async () => {
    // The next import evaluates the module anew, so each page has its own map of running searches
    // while `files` stays common to both.
    vi.resetModules();
    return (await import("@/client/image_cache")).ImageDownloadCache;
  };
  const ada = { page: await openPage(), uri: "http://a.test/ada" };
  const bob = { page: await openPage(), uri: "http://a.test/bob" };
  const places = await Promise.all([ada, bob].map(({ page, uri }) => page.cache("", uri)));
  expect(places.map((place) => files.get(place?.replace("file://", "") ?? ""))).toEqual([
    "picture of http://a.test/ada",
    "picture of http://a.test/bob",
  ]);
});

it("leaves nothing of a picture that comes when the session has ended", async () => {
  const picture = ImageDownloadCache.cache("", uri);
  // The search took its session signal before its first wait, so this aborts the very signal it
  // holds. The download still finishes, then picture and note are removed.
  Vadivi4.endSession();
  expect(await picture).toBeUndefined();
  expect([...files]).toEqual([]);
});

it("leaves an address alone that is not of the web", async () => {
  const listener = vi.fn();
  await ImageDownloadCache.cache("", "file:///picked/a.png", listener);
  expect(listener).toHaveBeenCalledWith("file:///picked/a.png");
  expect(requests).toEqual([]);
});

describe("the session goes to the server alone", () => {
  // Origins are compared whole: a longer host, the server's name in a query, another scheme or
  // another port each makes a different origin.
  it.each([
    ["https://chat.example/api/v4/files/1", true],
    ["https://site.example/a.png", true],
    ["https://chat.example.evil.test/a.png", false],
    ["https://evil.test/?u=https://chat.example/", false],
    ["http://chat.example/a.png", false],
    ["https://chat.example:8443/a.png", false],
  ])("%s: %s", (url, isSent) => {
    Vadivi4.setUrl("https://chat.example");
    Vadivi4.setToken("secret");
    ImageDownloadCache.setSiteUrl("https://site.example/chat");
    expect("Authorization" in getDownloadHeaders(url)).toBe(isSent);
    ImageDownloadCache.setSiteUrl("");
    // An address that does not parse has no origin, and two missing origins must not count as
    // equal.
    expect("Authorization" in getDownloadHeaders("")).toBe(false);
  });
});
