/*
 * Checks how emoji are laid out in rows and how a scroll offset leads back to a section, with
 * sections of ten, no and one emoji.
 */
import { expect, test } from "vitest";
import { findSection, layOutEmojis } from "./emoji_rows";

const names = Array.from({ length: 10 }, (_, index) => `emoji${index}`);
const sections = [
  { key: "people", title: "PEOPLE", names },
  { key: "custom", title: "CUSTOM", names: [] },
  { key: "flags", title: "FLAGS", names: ["flag"] },
];

test("emoji fill rows of the window's width, and each section starts with its title", () => {
  // A tile is 45 wide, and (360 - 30) / 45 rounds down to 7 columns.
  const { rows, starts } = layOutEmojis(sections, 360);
  expect(rows.map((row) => ("title" in row ? row.title : row.names.length))).toEqual([
    "PEOPLE",
    7,
    7,
    "CUSTOM",
    "FLAGS",
    7,
  ]);
  expect(rows[2]).toMatchObject({ names: [...names.slice(7), ...Array(4)] });
  // The first section takes 28 + 2 * 45 = 118, the empty one just its title of 28.
  expect(starts).toEqual([0, 118, 146]);
  expect([0, 1, 118, 119, 146, 147, 500].map((scrolled) => findSection(starts, scrolled))).toEqual([
    0, 0, 0, 1, 1, 2, 2,
  ]);
});

test("a window too narrow for one emoji shows one in each row", () => {
  // Three titles, and one row for each of the eleven emoji.
  expect(layOutEmojis(sections, 60).rows).toHaveLength(3 + 11);
});
