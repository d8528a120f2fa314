/*
 * Checks the emoji table and the helpers that find emoji in text. The table's maps are filled when
 * emoji_data is imported, so the tests need no set-up.
 */
import { describe, expect, test } from "vitest";

import { CategoryNames, EmojiIndicesByAlias, EmojiIndicesByCategory, Emojis } from "./emoji_data";
import { getEmoticonName, hasEmojisOnly, splitAtEmojis } from "./emoji_utils";

test("finds an emoji and its picture by any of its names", () => {
  // An unknown name becomes index -1, where an array holds nothing.
  const find = (name: string) => Emojis[EmojiIndicesByAlias.get(name) ?? -1];
  expect(find("thumbsup")).toEqual({ aliases: ["+1", "thumbsup"], filename: "1f44d" });
  expect(find("constructor")).toBeUndefined();
});

test("has an emoji for every category but the server's own", () => {
  const sizes = CategoryNames.map((name) => EmojiIndicesByCategory.get(name)?.length ?? 0);
  expect(CategoryNames.at(-1)).toBe("custom");
  // The slice only supplies one true for each category before the last; "custom" has no entry in
  // the map and counts as 0.
  expect(sizes.map((size) => size > 0)).toEqual([...sizes.slice(1).map(() => true), false]);
});

test("names emoticons in any letter case, each after an existing emoji", () => {
  const emoticons = [":)", ";-)", ":D", "X-D", ":P", ":'(", ":’-(", "<3", "&lt;/3"];
  for (const emoticon of emoticons) {
    expect(EmojiIndicesByAlias.has(getEmoticonName(emoticon) ?? ""), emoticon).toBe(true);
  }
  expect(getEmoticonName("constructor")).toBeUndefined();
});

describe("a message counts as emoji only", () => {
  const custom = new Map([["team_party", {}]]);
  // Adjacent codes are parted at "::", so the second row has four words, the most that are drawn
  // large. A fifth makes the third row small. A line break or four leading blanks rule a message
  // out.
  test.each([
    [":smile:", true, true],
    [":smile::tada:  :team_party: <3 ", true, true],
    [":smile: :smile: :smile: :smile: :smile:", true, false],
    [":smile: hello", false, false],
    [":no_such_emoji:", false, false],
    [":smile:\n:smile:", false, false],
    ["    :smile:", false, false],
    ["", false, false],
  ])("%j: %s, large: %s", (message, isEmojiOnly, shouldRenderJumboEmoji) => {
    expect(hasEmojisOnly(message, custom)).toEqual({ isEmojiOnly, shouldRenderJumboEmoji });
  });
});

// A code followed directly by a word character is no emoji, so ":tada:Done" falls apart at its
// second colon. ship_it passes by its form alone, as names aren't looked up here.
test.each([
  ["Ship it :ship_it:", ["Ship it ", { ship_it: ":ship_it:" }]],
  [":tada: Done", [{ tada: ":tada:" }, " Done"]],
  [":tada:Done", [":tada", ":Done"]],
  ["I <3 it", ["I ", { heart: "<3" }, " it"]],
  ["x-D?", [{ laughing: "x-D" }, "?"]],
  ["At 9:30", ["At 9", ":30"]],
])("the label %j falls into %j", (label, parts) => {
  expect(
    splitAtEmojis(label).map((part) =>
      typeof part === "string" ? part : { [part.emojiName]: part.literal },
    ),
  ).toEqual(parts);
});
