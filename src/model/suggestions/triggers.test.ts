/*
 * Runs the matchers in the table below on texts in which a bar marks the cursor, checking both the
 * term and the range they report. Rows that end in undefined expect no trigger.
 */
import { expect, test } from "vitest";
import {
  matchAtMention,
  matchAtMentionInSearch,
  matchChannelMention,
  matchChannelMentionInSearch,
  matchEmoji,
  matchSlash,
} from "./triggers";

const matchers = {
  "@": matchAtMention,
  "~": matchChannelMention,
  "from:": matchAtMentionInSearch,
  "in:": matchChannelMentionInSearch,
  ":": matchEmoji,
  "/": matchSlash,
};

/** The bar stands for the cursor. */
test.each([
  ["@", "@|", ""],
  ["@", "Ask @Jo| tomorrow", "jo"],
  ["@", "(@jo|", "jo"],
  ["@", "mara@jo|", undefined],
  ["@", "@jo |", undefined],
  ["~", "see ~Boat Sh|", "Boat Sh"],
  ["~", "~~gone|", undefined],
  ["~", "a~b|", undefined],
  ["~", "~boat\n|", undefined],
  ["from:", "boat FROM: Jo|", "jo"],
  ["from:", "xfrom:jo|", undefined],
  ["from:", "from: john |", undefined],
  ["in:", "in:To|", "To"],
  ["in:", "channel: to|", "to"],
  ["in:", "main:to|", undefined],
  [":", "hi :smi|", "smi"],
  [":", "hi:smi|", undefined],
  [":", ":smile:|", undefined],
  [":", "+:thu|", "thu"],
  [":", "a +:thu|", undefined],
  ["/", "/aw|ay", "away"],
  ["/", "/away now|", undefined],
  ["/", " /away|", undefined],
] as const)("%s is found in %j with the term %j", (kind, marked, term) => {
  // The index of the bar is also the cursor's place once the bar is gone: "/aw|ay" gives cursor 3
  // in "/away".
  const cursor = marked.indexOf("|");
  const text = marked.replace("|", "");
  const trigger = matchers[kind]({ text, cursor });
  expect(trigger?.term).toBe(term);
  // The reported text must be exactly what start and end cut out, so a miscounted leading sign or
  // blank fails here. Without a trigger both sides are undefined.
  expect(trigger?.text).toBe(trigger && text.slice(trigger.start, trigger.end));
});
