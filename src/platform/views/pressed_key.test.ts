/*
 * Feeds readPressedKey made-up key events and checks when it returns the key, the code or an empty
 * string.
 */
import { expect, test } from "vitest";
import { readPressedKey } from "./pressed_key.web";

/**
 * An ordinary press; each case overrides only the fields that matter to it.
 */
const press = { key: "Escape", code: "Escape", isComposing: false, keyCode: 27 };

test.each([
  ["a key", press, "Escape"],
  ["the end of a word in Chrome", { ...press, isComposing: true }, ""],
  ["the end of a word in Safari", { ...press, keyCode: 229 }, ""],
  ["Shift+Tab on Linux", { ...press, key: "Unidentified", code: "Tab", keyCode: 9 }, "Tab"],
  ["a letter on a phone", { ...press, key: "Unidentified", code: "", keyCode: 229 }, ""],
])("%s is read as what it means to the app", (_what, event, key) => {
  expect(readPressedKey(event)).toBe(key);
});
