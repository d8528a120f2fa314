/*
 * Checks that the cookie's token replaces the one held only for an address on the page's own
 * origin; a foreign or unparsable address leaves "held" in place and nothing rejects.
 */
import { afterEach, expect, test, vi } from "vitest";

import { setCSRFFromCookie } from "@/client/csrf";
import { Vadivi4 } from "@/client/vadivi4";

afterEach(() => vi.unstubAllGlobals());

test.each([
  ["https://chat.test/team", "fresh"],
  ["https://elsewhere.test", "held"],
  ["no address", "held"],
])("takes the token from the cookies of %s, if it can", async (url, expected) => {
  vi.stubGlobal("location", new URL("https://chat.test/team"));
  vi.stubGlobal("document", { cookie: "theme=dark; VEVIRI=fresh" });
  Vadivi4.setCSRF("held");
  await setCSRFFromCookie(url);
  expect(Vadivi4.csrf).toBe(expected);
});
