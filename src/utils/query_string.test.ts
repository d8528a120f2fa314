/*
 * Checks which values a query keeps and how they are encoded.
 */
import { expect, it } from "vitest";
import { buildQueryString } from "@/utils/query_string";

it("encodes each value of a query as one, half an emoji included", () => {
  expect(buildQueryString({})).toBe("");
  // Only undefined is dropped, not 0 or false; the lone surrogate becomes U+FFFD, in UTF-8 the
  // bytes EF BF BD.
  expect(buildQueryString({ page: 0, term: "a&b=c d", all: false, since: undefined, half: "x\ud83d" })).toBe(
    "?page=0&term=a%26b%3Dc%20d&all=false&half=x%EF%BF%BD",
  );
});
