/*
 * Checks how cutOff shortens texts and toName tidies names.
 */
import { expect, it } from "vitest";
import { cutOff, toName } from "@/utils/visible_text";

it.each([
  ["short enough", "abcd", "abcd"],
  ["too long", "abcde", "abc…"],
  ["cut within an emoji", "ab😀de", "ab…"],
])("cuts off a text that is %s", (_case, text, expected) => {
  // The limit of 4 counts the ellipsis; in "ab😀de" the three units kept would end in half the
  // emoji, so that half goes too.
  expect(cutOff(text, 4)).toBe(expected);
});

it.each([
  ["plain", "Ada Lovelace", "Ada Lovelace"],
  ["of several lines", "Ädá\n\nLovelace", "Ädá Lovelace"],
  ["that turns the line around", "Ada\u202e Lovelace", "Ada Lovelace"],
  ["under a heap of accents", `A${"\u0301".repeat(50)}da`, `A${"\u0301".repeat(4)}da`],
  ["without anything to see", "\u200b\u3164 ", ""],
  ["of blanks", "  ", ""],
])("keeps a name in its place: one %s", (_case, text, expected) => {
  // The accented name has 53 units, below the cut at 128, so only the mark limit shortens it.
  expect(toName(text)).toBe(expected);
});
