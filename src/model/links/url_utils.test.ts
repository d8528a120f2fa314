/*
 * Pins how addresses in messages are read: which open inside the chat, which get a preview, which
 * hide another host, and which are videos or pictures. Most cases are tables of input and expected
 * result, with near misses beside the matches, so that a loosened pattern fails here.
 */
import { describe, expect, it, test } from "vitest";

import {
  extractFirstLink,
  findHiddenHost,
  getScheme,
  getYouTubeVideoId,
  isImageLink,
  isValidUrl,
  isYoutubeLink,
  matchDeepLink,
  normalizeProtocol,
  removeProtocol,
  stripTrailingSlashes,
} from "@/model/links/url_utils";
import { cleanUpUrlable, getShortenedURL } from "@/unused/model/links";

describe("a link into the chat", () => {
  const server = "https://chat.example.com";
  // The plus sign and the path matter: unescaped, `a+b` would be a pattern that misses this very
  // address, and the team must be read after the path.
  const site = "https://site.example.com/a+b";
  const news = { type: "channel", teamName: "sales", channelName: "news-2" };
  const post = { type: "permalink", teamName: "sales", postId: "abc123" };

  // The prefix may be missing, so a bare path matches too. An escaped dot keeps "chatXexample.com"
  // out, and `\w+` ends the post's id before "?x=1".
  it.each([
    ["corvane://sales/channels/news-2", news],
    [`${server}/sales/channels/news-2`, news],
    [`${site}/sales/channels/news-2`, news],
    ["/sales/pl/abc123?x=1", post],
    [`${site}/sales/pl/abc123`, post],
    ["https://chatXexample.com/sales/pl/abc123", undefined],
    ["https://elsewhere.example.com/sales/channels/news-2", undefined],
    [`${server}/sales/settings/news-2`, undefined],
  ])("%s", (url, expected) => {
    expect(matchDeepLink(url, server, site)).toEqual(expected);
  });

  // The same path matches above; here the empty third address ends the call before a pattern is
  // built.
  it("is none while the server's own address is unknown", () => {
    expect(matchDeepLink("/sales/pl/abc123", server, "")).toBeUndefined();
  });
});

// A link must follow a blank, a line break tag or the start, hence nothing for "nothttps". Code
// and pictures are cut out first, which leaves the ftp address as the first.
test.each([
  ["see https://a.example/x?y=1.", "https://a.example/x?y=1"],
  ["line<br>HTTP://a.example/(x)!", "HTTP://a.example/(x)"],
  ["`https://code.example` ![p](https://p.example/a.png) ftp://f.example", "ftp://f.example"],
  ["`https://code.example`", ""],
  ["nothttps://a.example", ""],
])("the first link of %j is %j", (message, link) => {
  expect(extractFirstLink(message)).toBe(link);
});

// An empty result means nothing is hidden. The written host ends at "@", so "bank.example" is
// compared with the real "evil.example". One Cyrillic letter among Latin ones, or a part made
// wholly of lookalikes, is reported even if both hosts agree; "банк" has letters unlike Latin ones
// and passes, as does a subdomain.
test.each([
  ["the price list", "https://evil.example", ""],
  ["https://bank.example/login", "https://evil.example/bank.example", "evil.example"],
  ["Go to WWW.bank.example, please", "http://evil.example", "evil.example"],
  ["ht\u200btps://bank.example", "https://evil.example", "evil.example"],
  ["https://bank.example@evil.example/", "https://bank.example@evil.example/", "evil.example"],
  ["https://b\u0430nk.example", "https://b\u0430nk.example", "xn--bnk-6cd.example"],
  ["https://\u0440\u0430\u0443.example", "https://\u0440\u0430\u0443.example", "xn--80a5ak.example"],
  ["https://банк.example", "https://банк.example", ""],
  ["https://münchen.example", "https://münchen.example", ""],
  ["www.bank.example", "https://bank.example/login", ""],
  ["https://bank.example", "https://help.Bank.example", ""],
  ["https://bank.example", "/boathouse/channels/provisions", ""],
])("the link %j to %j hides %j", (words, href, host) => {
  expect(findHiddenHost(words, href)).toBe(host);
});

test("tidies addresses", () => {
  // Blanks go first, or the slashes would not stand at the ends.
  expect(stripTrailingSlashes(" /a/b/ ")).toBe("a/b");
  expect(["https://host/x", "//host", "host/x"].map(removeProtocol)).toEqual(["host/x", "host", "host/x"]);
  expect(normalizeProtocol("HTTPS://Host:80")).toBe("https://Host:80");
  expect([getScheme("HTTPS://x"), getScheme("x")]).toEqual(["HTTPS", undefined]);
  expect(["HTTP://x", "ftp://x", undefined].map((url) => isValidUrl(url))).toEqual([true, false, false]);
  // The query is cut off before the ending is tested, so "format=jpg" doesn't count; case does.
  expect(["a.png?x=1", "a?format=jpg", "a.PNG", "apng"].map(isImageLink)).toEqual([
    true,
    false,
    false,
    false,
  ]);
});

test("shortens only what is longer than 35 characters", () => {
  // 36 characters, one over the limit; `slice(1)` makes it exactly 35, which stays whole.
  const url = "0123456789".repeat(3).concat("abcdef");
  expect(getShortenedURL(url)).toBe("0123456789...3456789abcdef/");
  expect(getShortenedURL(url.slice(1))).toBe(`${url.slice(1)}/`);
});

test.each([
  ["https://www.youtube.com/watch?feature=x&v=abcDEF_-123&t=1", "abcDEF_-123"],
  ["https://youtu.be/abcDEF_-123?t=1", "abcDEF_-123"],
  ["https://m.youtube.com/embed/abcDEF_-123", "abcDEF_-123"],
  ["https://youtubeXcom/watch?v=abcDEF_-123", ""],
  ["https://elsewhere.example.com/?https://youtu.be/abcDEF_-123", ""],
])("the video of %s is %j", (url, id) => {
  expect(getYouTubeVideoId(url)).toBe(id);
  // Separate patterns serve the two functions, so each row holds them to the same id.
  expect(isYoutubeLink(url)?.[1] ?? "").toBe(id);
});

// Neither "ß" nor "ø" decomposes into a letter and a mark, so dropping marks alone would not give
// "strasse-ost".
test.each([
  ["Ünïcode Team!", "unicode-team"],
  ["a  b  c", "a-b--c"],
  ["x - y", "x-y"],
  ["Straße Øst", "strasse-ost"],
])("%j becomes %j in an address", (name, expected) => {
  expect(cleanUpUrlable(name)).toBe(expected);
});
