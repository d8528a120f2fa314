import { expect, test } from "vitest";
import { cutLines } from "@/utils/cut_lines";

test.each([
  ["", [[1, 1, ""]], 0],
  ["one", [[1, 1, "one"]], 3],
  ["a\nb", [[1, 2, "a\nb"]], 1],
  [
    "a\nb\n",
    [
      [1, 2, "a\nb"],
      [3, 1, ""],
    ],
    1,
  ],
  [
    "a\n\nlong\n\n",
    [
      [1, 2, "a\n"],
      [3, 2, "long\n"],
      [5, 1, ""],
    ],
    4,
  ],
])("cuts %j behind every second line", (text, blocks, longestLine) => {
  const cut = cutLines(text, 2);
  expect(cut.blocks.map(({ firstLine, lineCount, text }) => [firstLine, lineCount, text])).toEqual(blocks);
  expect(cut.longestLine).toBe(longestLine);
});
