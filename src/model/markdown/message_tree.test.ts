/*
 * Checks what becomes of whole messages between readMessage and the reader: the edited mark, the
 * words that are kept, and the short beginning of a message that is too long. readMessage keeps
 * its trees per dialect object, so the tests with other mention keys spread `dialect` into a new
 * one and get trees of their own.
 */
import { expect, it } from "vitest";
import { getBeginning, isOverlong } from "@/model/markdown/beginning";
import { type Dialect, markEdited, readMessage } from "@/model/markdown/message_tree";
import { isParent, type Node } from "@/model/markdown/node";
import { getAllWords, getPlainWords } from "@/model/markdown/plain_words";

const dialect: Dialect = { urlFilter: () => true, minimumHashtagLength: 3, mentionKeys: [] };

const countNodes = (node: Node): number =>
  1 + (isParent(node) ? node.children.reduce((sum, child) => sum + countNodes(child), 0) : 0);

// "- one" ends in a list and "" has no blocks at all, so neither offers a line to write on, and
// markEdited adds a paragraph that holds only the indicator.
it.each([
  ["one\n\ntwo", "paragraph paragraph", "text editedIndicator"],
  ["# Title", "heading", "text editedIndicator"],
  ["- one", "list paragraph", "editedIndicator"],
  ["", "paragraph", "editedIndicator"],
])("marks %j as edited at its end", (text, blocks, lastLine) => {
  const { children } = markEdited(readMessage(text, dialect));
  const last = children.at(-1);
  expect(children.map(({ type }) => type).join(" ")).toBe(blocks);
  expect(last && isParent(last) && last.children.map(({ type }) => type).join(" ")).toBe(lastLine);
});

// The parser itself writes some of these back, as makeHeading does for "#". Others, such as "-"
// and "&nbsp;", give a blank tree, for which readMessage falls back to the text.
it.each(["#", "[todo]: bread", "[](https://example.com)", "-", ">", "> 1.", "![]()", "&nbsp;"])(
  "shows %j as it was written, since it would draw nothing",
  (text) => {
    expect(getPlainWords(readMessage(text, dialect))).toBe(text);
  },
);

/**
 * Signs and blanks fall away on both sides of the comparison, so only the words and their order
 * count: "x.png" gives x and png.
 */
const getWords = (text: string) => text.match(/\p{L}[\p{L}\d]*|\d+/gu) ?? [];

it.each([
  ["```npm install\nnpm test", "npm install npm test"],
  ["```call me at 5 please", "call me at 5 please"],
  ["```\nno language\n```\n~~~lunch\n~~~", "no language lunch"],
  ["```sql\nselect 1\n```", "select 1"],
  ["[todo]: bread\nand milk", "todo bread and milk"],
  [
    "See [the map][1] and [2].\n\n[1]: https://x.org 'of the bay'\n[2]: https://y.org",
    "See the map of the bay and 2",
  ],
  ["[a]\n\n[a]: https://x.org\n[a]: noon", "a a noon"],
  ["See [](https://x.org), ![the map]() and\n#", "See https x org the map and"],
  ['See [the map](https://x.org "of the bay")', "See the map of the bay"],
  ["![a map](x.png 'of the bay')", "a map of the bay"],
  ["|day|time|\n|-|-|\n|Monday|5|or 6|\\|7|", "day time Monday 5 or 6 7"],
  ["<!-- not yet --> <b>ready</b>", "not yet b ready b"],
])("drops no word of %j", (text, words) => {
  expect(getWords(getAllWords(readMessage(text, dialect)))).toEqual(getWords(words));
});

it("says all the words of a message in one line", () => {
  const calls = { ...dialect, mentionKeys: [{ key: "@ada" }] };
  const text = "Hi @ada,\nthe **glue** is :tada:\n\n- `dry`\n- ~boats\n\n> #done";
  expect(getAllWords(readMessage(text, calls))).toBe("Hi @ada, the glue is 🎉 dry ~boats #done");
});

it("knows all the words of a link, also those that are marked for the reader", () => {
  const tree = readMessage("[https://ada](https://x.org)", { ...dialect, mentionKeys: [{ key: "ada" }] });
  expect(getPlainWords(tree)).toBe("https://ada");
});

it.each([
  ["lines of a report", "Line of a report\n".repeat(60), false],
  ["a long block of code", `\`\`\`\n${"line\n".repeat(1000)}\`\`\``, false],
  ["a long table", `|a|b|\n|-|-|\n${"|1|2|\n".repeat(1000)}`, false],
  ["words without end", "word ".repeat(3000), true],
  ["mentions without end", "@ada ".repeat(3000), true],
  ["items without end", "- a\n".repeat(3000), true],
])("draws of %s no more than a screen has room for", (_case, text, isCut) => {
  const tree = readMessage(text, dialect);
  const beginning = getBeginning(tree);
  expect(isOverlong(text, dialect)).toBe(isCut);
  // An uncut message must come back as the very same object; an equal copy would fail here.
  expect(beginning === tree).toBe(!isCut);
  // An uncut tree may have more nodes, as the table of 1000 rows does, so 0 takes the place of its
  // count.
  expect(isCut ? countNodes(beginning) : 0).toBeLessThan(500);
});
