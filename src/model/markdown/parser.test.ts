/*
 * Pins down which nodes the markdown of chats turns into. A text goes through parse, in some tests
 * also through pullOutImages or highlightMentions, and sketch writes the tree as one string, so
 * that an expectation shows types, values and nesting at once. Other tests feed in huge or deeply
 * nested texts and set bounds to the time, the depth or the length.
 */
import { expect, it } from "vitest";
import { highlightMentions } from "@/model/markdown/highlight_mentions";
import { isParent, type Node } from "@/model/markdown/node";
import { parse } from "@/model/markdown/parser";
import { pullOutImages } from "@/model/markdown/pull_out_images";

/** The type, what the node carries, and its children: `link https://x.org("x")`; plain text only in quotes. */
function sketch(node: Node): string {
  if (node.type === "text") {
    return JSON.stringify(node.literal);
  }
  // Values come in the order in which the properties were set, so reordering them where a node is
  // made changes the expected strings. An empty value still leaves its space: a codeBlock without
  // a language ends in one.
  const carried = Object.values(node).filter((value) => !Array.isArray(value));
  return carried.join(" ") + (isParent(node) ? `(${node.children.map(sketch).join(" ")})` : "");
}

const sketchAll = (node: Node) => (isParent(node) ? node.children.map(sketch).join(" ") : "");

const options = {
  // Lets through four schemes and whatever has no colon, such as "x.org"; "ssh:" and "javascript:"
  // addresses are refused and have to stay text.
  urlFilter: (url: string) => /^(?:https?:|mailto:|tel:|[^:]*$)/.test(url),
  minimumHashtagLength: 3,
};

const line = (text: string) => sketchAll(parse(text, options)).replace(/^paragraph\((.*)\)$/s, "$1");

// The cases with "&#x202e;" and "&#x301;" need a second cleaning: parse cleans the text while
// these are still spelled out, and only makeText and normalizeLink see the characters they stand
// for.
it.each([
  ["a **b** _c_ ~~d~~ `e`", '"a " strong("b") " " emph("c") " " del("d") " " code e'],
  ["@ada.", "atMention ada."],
  ["_@ada_ *@bob* \\@eve", 'emph(atMention ada) " " emph(atMention bob) " @eve"'],
  ["你好@ada ~town-square", '"你好" atMention ada " " channelLink town-square'],
  ["@ŁukaszZając @adaさん", 'atMention ŁukaszZając " " atMention ada "さん"'],
  ["me@here, ~~~x", '"me@here, ~~~x"'],
  ["ask first_last@x.org.", '"ask " link mailto:first_last@x.org("first_last@x.org") "."'],
  ["#day1 #ab #123 c#sharp", 'hashtag day1 " #ab #123 c#sharp"'],
  [":+1: :own_one: 12:30:45", 'emoji +1 :+1: " " emoji own_one :own_one: " 12:30:45"'],
  [
    ":) (;) x-D <3! a:)",
    'emoji slightly_smiling_face :) " (" emoji wink ;) " " emoji laughing x-D " " emoji heart <3 "! a:)"',
  ],
  ["(https://x.org/_a_(b)).", '"(" link https://x.org/_a_(b)("https://x.org/_a_(b)") ")."'],
  ["www.x.org, tel:+49", 'link http://www.x.org("www.x.org") ", " link tel:+49("tel:+49")'],
  ["看https://x.org/a，然后", '"看" link https://x.org/a("https://x.org/a") "，然后"'],
  ["HTTP://x.org ssh://x.org <ssh://x.org>", '"HTTP://x.org ssh://x.org <ssh://x.org>"'],
  ["[see @ada :)](https://x.org)", 'link https://x.org("see @ada " emoji slightly_smiling_face :))'],
  ["[x](javascript:alert(1))", '"[x](javascript:alert(1))"'],
  ["<b onclick=x>hi</b>", 'htmlInline <b onclick=x> "hi" htmlInline </b>'],
  ["abc\u202egpj.exe\u0007", '"abcgpj.exe"'],
  ["[a&#x202e;b](https://x.org/&#x202e;c '&#8238;d')", 'link https://x.org/c("ab" " \\"d\\"")'],
  [`a${"&#x301;".repeat(9)}`, `"a${"\u0301".repeat(4)}"`],
])("reads the line %j", (text, expected) => {
  expect(line(text)).toBe(expected);
});

it.each([
  ["## Title\ntext  \nmore", 'heading 2("Title") paragraph("text" hardBreak "more")'],
  ["> quoted\n\n---", 'blockQuote(paragraph("quoted")) thematicBreak'],
  ["```js\n<b>\n```", "codeBlock <b>\n js"],
  ["```toml\na = 1\n```", "codeBlock a = 1\n toml"],
  ["```js {1,3}\n<b>\n```", "codeBlock <b>\n js"],
  ["```say hi\nnow\n```", "codeBlock say hi\nnow\n "],
  ["```go();\nnow\n```", "codeBlock go();\nnow\n "],
  ["```lost\n```", "codeBlock lost\n "],
  ["```12\n15\n```", "codeBlock 12\n15\n "],
  ["```10.0.0.12\n10.0.0.13\n```", "codeBlock 10.0.0.12\n10.0.0.13\n "],
  ["```notes.txt\nplan.txt\n```", "codeBlock notes.txt\nplan.txt\n "],
  ["```c++\nint a;\n```", "codeBlock int a;\n c++"],
  [
    "[a][1] b\n\n[2]: x.org\n[3]: y.org\n[1]: z.org",
    'paragraph(link z.org("a") " b") paragraph("[2]: x.org" softBreak "[3]: y.org")',
  ],
  ["0. a\n1. b", 'list true 0 true(item 0(paragraph("a")) item 1(paragraph("b")))'],
  ["- a\n\n- b", 'list false 1 false(item 1(paragraph("a")) item 2(paragraph("b")))'],
  [
    "|a|b|\n|-:|-|\n|1|",
    'table 2(table_row(table_cell right("a") table_cell ("b")) table_row(table_cell right("1") table_cell ()))',
  ],
])("reads the blocks of %j", (text, expected) => {
  expect(sketchAll(parse(text, options))).toBe(expected);
});

it.each(["[", "![](", "> ", "*a ", "~~a", "`a``", "@a.", "http://", "x://", "- "])(
  "comes to an end with a million characters of %j",
  (sign) => {
    expect(() => parse(sign.repeat(1_000_000 / sign.length), options)).not.toThrow();
  },
);

it("asks the lines below many quotes only so often whether they belong to them", () => {
  const start = process.cpuUsage();
  parse(">#\nb\n".repeat(13_000), options);
  // cpuUsage counts microseconds, so this allows half a second of the process's own computing,
  // whatever else the machine is doing.
  expect(process.cpuUsage(start).user).toBeLessThan(500_000);
});

it("lays flat what is nested without end, and cuts a text without end", () => {
  const levels = 1000;
  const nested = pullOutImages(parse(`${"*a ".repeat(levels)}b${" c*".repeat(levels)}`, options));
  // Beyond MOST_LEVELS, `open` puts the children into the node around them, so few of the 1000
  // levels remain. No emph at all would fail too, since undefined is not a number.
  expect(sketchAll(nested).match(/emph/g)?.length).toBeLessThan(20);
  expect(line("a".repeat(1_000_000)).length).toBeLessThan(70_000);
});

// The first part stays even if it is blank, hence "paragraph()", while later blank ones are
// dropped. In the list, item 5 is split in two, and the second list starts at 5, the index of its
// first item, so "d" is still 6.
it.each([
  ["![cat](c.png)", 'paragraph() image c.png("cat")'],
  ["a\n![cat](c.png)\nb", 'paragraph("a") image c.png("cat") paragraph("b")'],
  [
    "4. a\n5. b ![cat](c.png) c\n6. d",
    'list true 4 true(item 4(paragraph("a")) item 5 false(paragraph("b "))) image c.png("cat") ' +
      'list true 5 true(item 5 true(paragraph("c")) item 6(paragraph("d")))',
  ],
  [
    "> a ![cat](c.png) b",
    'blockQuote false(paragraph("a ")) image c.png("cat") blockQuote true(paragraph("b"))',
  ],
  ["[see ![cat](c.png)](x.org)", 'paragraph(link x.org("see ")) image c.png x.org("cat")'],
])("gives the picture of %j a place of its own", (text, expected) => {
  expect(sketchAll(pullOutImages(parse(text, options)))).toBe(expected);
});

it("leaves the pictures of a table in their cells", () => {
  const tree = parse("|![cat](c.png)|\n|-|", options);
  expect(pullOutImages(tree)).toEqual(tree);
});

it.each([
  ["@Channel. @channels", 'mention_highlight(atMention Channel.) " " atMention channels'],
  ["Ada ada Adage", 'mention_highlight("Ada") " ada Adage"'],
  ["**c++** `c++`", 'strong(mention_highlight("c++")) " " code c++'],
  ["@ @here", '"@ " atMention here'],
])("highlights what %j says to the user", (text, expected) => {
  // The lone "@" must match nothing, not even a written "@", and "C++" holds signs that have a
  // meaning of their own in a pattern.
  const keys = [{ key: "@" }, { key: "@channel" }, { key: "Ada", caseSensitive: true }, { key: "C++" }];
  const tree = highlightMentions(parse(text, options), keys);
  expect(sketchAll(tree).replace(/^paragraph\((.*)\)$/, "$1")).toBe(expected);
});
