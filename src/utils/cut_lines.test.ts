/*
 * Cuts small texts under tiny limits, so that each rule for ending a block shows within a few
 * letters. The table compares a short description of each block, and the last test the running
 * count of rows.
 */
import { expect, test } from "vitest";
import { cutLines } from "@/utils/cut_lines";

/** Each block as the numbers of its lines, its rows if it is folded, and its text. */
test.each([
  ["", [["1", ""]], 0],
  ["one", [["1", "one"]], 3],
  ["a\nb", [["1 2", "a\nb"]], 1],
  [
    "a\nb\n",
    [
      ["1 2", "a\nb\n"],
      ["3", ""],
    ],
    1,
  ],
  [
    "a\n\nlong\n\n",
    [
      ["1 2", "a\n\n"],
      ["3 4", "long\n\n"],
      ["5", ""],
    ],
    4,
  ],
  [
    "four\nfives\nsix",
    [
      ["1", "four\n"],
      ["2", "fives\n"],
      ["3", "six"],
    ],
    5,
  ],
  [
    "a\nabcdefghijklmnop\nb\nc",
    [
      ["1", "a\n"],
      ["2 in 3 rows", "abcdef"],
      ["in 3 rows", "ghijkl"],
      ["in 2 rows", "mnop\n"],
      ["3 4", "b\nc"],
    ],
    2,
  ],
  [
    "abcde😀😀",
    [
      ["1 in 3 rows", "abcde"],
      ["in 2 rows", "😀😀"],
    ],
    2,
  ],
])(
  "cuts %j into blocks of two lines or six letters, and longer lines into rows of two",
  (text, cut, longest) => {
    // Letters are UTF-16 units: the sixth of "abcde😀😀" is half a sign, so that block ends after
    // five.
    const { blocks, longestRow } = cutLines(text, { lines: 2, letters: 6, lettersPerRow: 2 });
    const described = blocks.map(({ firstLine, lineCount, isFolded, rowCount, text }) => {
      // A piece that continues a line has a lineCount of 0 and therefore shows no number.
      const numbers = Array.from({ length: lineCount }, (_, place) => firstLine + place);
      return [[...numbers, ...(isFolded ? [`in ${rowCount} rows`] : [])].join(" "), text];
    });
    expect(described).toEqual(cut);
    expect(longestRow).toBe(longest);
  },
);

test("knows where each block stands", () => {
  const { blocks } = cutLines("a\nb\nabcdefghij\nc", { lines: 1, letters: 6, lettersPerRow: 2 });
  // The long line is cut into "abcdef" with three rows and "ghij" with two, hence the steps from 2
  // to 5 and 7.
  expect(blocks.map(({ rowsAbove }) => rowsAbove)).toEqual([0, 1, 2, 5, 7]);
});
