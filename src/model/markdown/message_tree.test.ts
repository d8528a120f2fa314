import { expect, it } from "vitest";
import { getBeginning, isOverlong } from "@/model/markdown/beginning";
import { type Dialect, markEdited, readMessage } from "@/model/markdown/message_tree";
import { isParent, type Node } from "@/model/markdown/node";
import { getAllWords, getPlainWords } from "@/model/markdown/plain_words";

const dialect: Dialect = { urlFilter: () => true, minimumHashtagLength: 3, mentionKeys: [] };

const countNodes = (node: Node): number =>
  1 + (isParent(node) ? node.children.reduce((sum, child) => sum + countNodes(child), 0) : 0);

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

it.each(["#", "[todo]: bread", "[](https://example.com)", "-", ">", "> 1.", "![]()", "&nbsp;"])(
  "shows %j as it was written, since it would draw nothing",
  (text) => {
    expect(getPlainWords(readMessage(text, dialect))).toBe(text);
  },
);

it("says all the words of a message in one line", () => {
  const calls = { ...dialect, mentionKeys: [{ key: "@ada" }] };
  const text = "Hi @ada,\nthe **glue** is :tada:\n\n- `dry`\n- ~boats\n\n> #done";
  expect(getAllWords(readMessage(text, calls))).toBe("Hi @ada, the glue is :tada: dry ~boats #done");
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
  expect(beginning === tree).toBe(!isCut);
  expect(isCut ? countNodes(beginning) : 0).toBeLessThan(500);
});
