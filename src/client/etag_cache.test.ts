/*
 * Checks that `fetchEtag` turns a 304 into the remembered 200 reply, using a stub that answers 304
 * once it is sent "v1".
 */
import { afterEach, expect, test, vi } from "vitest";

import { fetchEtag } from "@/client/etag_cache";

afterEach(() => vi.unstubAllGlobals());

test("answers from the last reply while the server says that nothing has changed", async () => {
  vi.stubGlobal("fetch", async (_url: string, { headers }: { headers?: Record<string, string> }) =>
    headers?.["If-None-Match"] === "v1"
      ? new Response(null, { status: 304 })
      : new Response("fresh", { headers: { Etag: "v1" } }),
  );
  const ask = async (method?: string) => {
    const response = await fetchEtag("https://chat.test/config", { method });
    return [response.status, await response.text()];
  };
  expect(await ask()).toEqual([200, "fresh"]);
  expect(await ask("GET")).toEqual([200, "fresh"]);
  // In lower case the method bypasses the cache, so no `If-None-Match` goes out and the stub
  // answers in full.
  expect(await ask("get")).toEqual([200, "fresh"]);
});
