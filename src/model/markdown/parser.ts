import createMarkdownIt, {
  type MarkdownIt,
  type StateBlock,
  type StateInline,
  type Token,
} from "markdown-it";
import { findEntity, type ParserOptions, PLAIN_TEXT } from "@/model/markdown/entities";
import { getDisplayNameForLanguage } from "@/model/markdown/languages";
import { type Alignment, isBlank, type Node, type NodeOf } from "@/model/markdown/node";
import { cutOff, MOST_CHARACTERS, toVisibleText } from "@/utils/visible_text";

function scanText(state: StateInline, silent: boolean): boolean {
  PLAIN_TEXT.lastIndex = state.pos;
  const text = PLAIN_TEXT.exec(state.src)?.[0];
  if (!text) {
    return false;
  }
  if (!silent) {
    state.pending += text;
  }
  state.pos += text.length;
  return true;
}

/** Each can be pressed or has a picture, which is work for the app; nobody means more in one message. */
const MOST_ENTITIES = 500;

/** Blocks, cells, and pieces of lines. More of them in one message are meant to make the app freeze. */
const MOST_PIECES = 5000;

interface Reading {
  options: ParserOptions;
  /** The first line of each "[1]: https://…" to which no link leads, and the line behind it. */
  unusedDefinitions: ReadonlyMap<number, number>;
  entityCount: number;
  pieceCount: number;
}

const getReading = ({ env }: StateInline | StateBlock) => env as unknown as Reading;

/** Counts a piece, and says whether it is one too many. */
function isOneTooMany(state: StateInline | StateBlock): boolean {
  const reading = getReading(state);
  reading.pieceCount += 1;
  return reading.pieceCount > MOST_PIECES;
}

function takeRestOfLine(state: StateInline, silent: boolean): boolean {
  if (silent || !isOneTooMany(state)) {
    return false;
  }
  state.pending += state.src.slice(state.pos, state.posMax);
  state.pos = state.posMax;
  return true;
}

function pushParagraph(state: StateBlock, startLine: number, endLine: number): void {
  state.push("paragraph_open", "p", 1);
  const text = state.push("inline", "", 0);
  text.content = state.getLines(startLine, endLine, state.blkIndent, false).trim();
  text.children = [];
  state.push("paragraph_close", "p", -1);
  state.line = endLine;
}

/** A quote asks silently of each line below it whether it goes on there, and the next quote asks of them all again. */
function takeRestOfBlocks(state: StateBlock, startLine: number, endLine: number, silent: boolean): boolean {
  if (silent) {
    return state.parentType === "blockquote" && isOneTooMany(state);
  }
  if (!isOneTooMany(state)) {
    return false;
  }
  pushParagraph(state, startLine, endLine);
  return true;
}

function showUnusedDefinitions(
  state: StateBlock,
  startLine: number,
  _endLine: number,
  silent: boolean,
): boolean {
  const { unusedDefinitions } = getReading(state);
  let end = startLine;
  for (let next = unusedDefinitions.get(end); next !== undefined; next = unusedDefinitions.get(end)) {
    end = next;
  }
  if (silent || end === startLine) {
    return false;
  }
  pushParagraph(state, startLine, end);
  return true;
}

function scanEntity(state: StateInline, silent: boolean): boolean {
  const reading = getReading(state);
  const isAsked = !silent && reading.entityCount < MOST_ENTITIES;
  const entity = isAsked ? findEntity(state, reading.options) : undefined;
  if (!entity) {
    return false;
  }
  reading.entityCount += 1;
  state.pending = state.pending.slice(0, state.pending.length - (entity.lead ?? 0));
  state.push("entity", "", 0).meta = { node: entity.node };
  state.pos += entity.length;
  return true;
}

/** Wider ones would fill the app with cells that nobody sees. */
const MOST_COLUMNS = 50;

type ReadBlock = typeof takeRestOfBlocks;

const CELL_BORDER = /(?<!\\)\|/;
const OUTER_BORDERS = /^\||(?<!\\)\|$/g;

/** The library drops the cells that a row has beyond the head's. They stay in its last one, as they were written. */
function keepSurplusCells(state: StateBlock, tokens: readonly Token[]): void {
  const columnCount = tokens.filter(({ type }) => type === "th_open").length;
  for (const [place, { type, map }] of tokens.entries()) {
    const [line] = (type === "tr_open" && map) || [];
    const row = line === undefined ? "" : state.getLines(line, line + 1, 0, false).trim();
    const surplus = row
      .replace(OUTER_BORDERS, "")
      .split(CELL_BORDER)
      .slice(columnCount - 1);
    const lastCell = tokens[place + 3 * columnCount - 1];
    if (lastCell && surplus.length > 1) {
      lastCell.content = surplus.join("|").trim();
    }
  }
}

/** Reads as many rows of a table as there may still be pieces. */
const readTableWith =
  (readTable: ReadBlock): ReadBlock =>
  (state, startLine, endLine, silent) => {
    const reading = getReading(state);
    const columnCount = state.getLines(startLine, startLine + 1, 0, false).split("|").length;
    const lineCount = 2 + Math.max(0, Math.ceil((MOST_PIECES - reading.pieceCount) / columnCount));
    const firstToken = state.tokens.length;
    const isTable =
      columnCount <= MOST_COLUMNS &&
      readTable(state, startLine, Math.min(endLine, startLine + lineCount), silent);
    if (isTable && !silent) {
      keepSurplusCells(state, state.tokens.slice(firstToken));
      reading.pieceCount += (state.line - startLine) * columnCount;
    }
    return isTable;
  };

function createChatParser(): MarkdownIt {
  const markdownIt = createMarkdownIt("commonmark", { maxNesting: 100 })
    .enable(["table", "strikethrough"])
    .disable("strip_references");
  const { block, inline } = markdownIt;
  // The library tries tables first.
  const [readTable] = block.ruler.getRules("");
  if (readTable) {
    block.ruler.at("table", readTableWith(readTable), { alt: ["paragraph", "reference"] });
  }
  block.ruler.before("table", "rest_of_blocks", takeRestOfBlocks, { alt: ["blockquote"] });
  block.ruler.before("reference", "unused_definitions", showUnusedDefinitions);
  inline.ruler.at("text", scanText);
  inline.ruler.before("text", "chat_entity", scanEntity);
  inline.ruler.before("chat_entity", "rest_of_line", takeRestOfLine);
  // Addresses stay as they were written, for whoever copies them, but for what an entity has brought back.
  markdownIt.normalizeLink = toVisibleText;
  markdownIt.normalizeLinkText = (text) => text;
  return markdownIt;
}

type MakeNode = (token: Token, children: Node[], isTight: boolean) => Node | Node[];

const forwardChildren: MakeNode = (_token, children) => children;

function addListItemIndices(items: readonly Node[], start: number): Node[] {
  return items.map((item, position) => (item.type === "item" ? { ...item, index: start + position } : item));
}

const makeList: MakeNode = (token, items, tight) => {
  const start = Number(token.attrGet("start") ?? 1);
  return {
    type: "list",
    isOrdered: token.type === "ordered_list_open",
    start,
    tight,
    children: addListItemIndices(items, start),
  };
};

const ALIGNMENTS: readonly Alignment[] = ["left", "center", "right"];

const makeCell: MakeNode = (token, children) => {
  const style = String(token.attrGet("style"));
  return { type: "table_cell", align: ALIGNMENTS.find((align) => style.endsWith(align)) ?? "", children };
};

const makeTable: MakeNode = (_token, rows) => {
  const [head] = rows;
  return { type: "table", numColumns: head?.type === "table_row" ? head.children.length : 0, children: rows };
};

/** A word, known or not, and perhaps what a tool wants to know of the code. Numbers, addresses and files are code. */
const LANGUAGE = /^([a-z][\w#+-]*)(?:\s*\{.*\})?$/i;

/** Many begin their code right behind the fence, where a language may stand. */
const makeCode: MakeNode = ({ content, info }) => {
  const opening = info.trim();
  const language = LANGUAGE.exec(opening)?.[1] ?? "";
  return opening === "" || (language && content.trim()) || getDisplayNameForLanguage(language)
    ? { type: "codeBlock", literal: content, language }
    : { type: "codeBlock", literal: `${opening}\n${content}`, language: "" };
};

/** An entity may stand for what has been taken out of the message. */
const makeText = (text: string): Node => ({ type: "text", literal: toVisibleText(text) });

/** The title has no place of its own. */
function withTitle(children: Node[], token: Token): Node[] {
  const title = token.attrGet("title");
  return title ? [...children, makeText(` "${title}"`)] : children;
}

const makeLink: MakeNode = (token, children) => {
  const href = String(token.attrGet("href"));
  const words = withTitle(children, token);
  return words.every(isBlank) ? makeText(`[](${href})`) : { type: "link", href, children: words };
};

const makeImage: MakeNode = (token, children) => {
  const src = String(token.attrGet("src"));
  const words = withTitle(children, token);
  return src ? { type: "image", src, children: words } : [makeText("!["), ...words, makeText("]()")];
};

const makeHeading: MakeNode = ({ tag, markup }, children) =>
  children.every(isBlank)
    ? { type: "paragraph", children: [makeText(markup)] }
    : { type: "heading", level: Number(tag.slice(1)), children };

const withChildren =
  (type: "paragraph" | "emph" | "strong" | "del" | "blockQuote" | "table_row"): MakeNode =>
  (_token, children) => ({ type, children });

const withLiteral =
  (type: "code" | "htmlInline" | "htmlBlock"): MakeNode =>
  ({ content }) => ({ type, literal: content });

const makeNode: Record<string, MakeNode> = {
  paragraph_open: withChildren("paragraph"),
  blockquote_open: withChildren("blockQuote"),
  em_open: withChildren("emph"),
  strong_open: withChildren("strong"),
  s_open: withChildren("del"),
  heading_open: makeHeading,
  bullet_list_open: makeList,
  ordered_list_open: makeList,
  list_item_open: (_token, children) => ({ type: "item", index: 1, children }),
  table_open: makeTable,
  thead_open: forwardChildren,
  tbody_open: forwardChildren,
  tr_open: withChildren("table_row"),
  th_open: makeCell,
  td_open: makeCell,
  link_open: makeLink,
  image: makeImage,
  text: ({ content }) => makeText(content),
  code_inline: withLiteral("code"),
  html_inline: withLiteral("htmlInline"),
  html_block: withLiteral("htmlBlock"),
  code_block: makeCode,
  fence: makeCode,
  hr: () => ({ type: "thematicBreak" }),
  hardbreak: () => ({ type: "hardBreak" }),
  softbreak: () => ({ type: "softBreak" }),
  inline: forwardChildren,
  entity: ({ meta }) => (meta as { node: Node }).node,
};

function combineTextNodes(nodes: readonly Node[]): Node[] {
  const combined: Node[] = [];
  for (const node of nodes) {
    const last = combined.at(-1);
    if (node.type === "text" && last?.type === "text") {
      combined.splice(-1, 1, { type: "text", literal: last.literal + node.literal });
    } else if (node.type !== "text" || node.literal !== "") {
      combined.push(node);
    }
  }
  return combined;
}

/** Deeper ones are drawn like those around them: nobody writes them but to break the app. */
const MOST_LEVELS = 12;
const NESTED = /^(?:blockquote|bullet_list|ordered_list|list_item|em|strong|s)_open$/;

interface OpenToken {
  /** Absent for one that makes no node of its own. */
  token?: Token;
  children: Node[];
  /** No blank lines stand between the items of the list. */
  isTight?: boolean;
}

function open(token: Token, around: readonly OpenToken[]): OpenToken {
  const parent = around.at(-1);
  return parent && around.length > MOST_LEVELS && NESTED.test(token.type)
    ? { children: parent.children }
    : { token, children: [] };
}

/** The library gives a flat list, in which some tokens open what later ones close. */
function buildNodes(tokens: readonly Token[]): Node[] {
  const root: OpenToken = { children: [] };
  const around = [root];
  for (const token of tokens) {
    const list = around.at(-2);
    if (token.hidden && list) {
      list.isTight = true;
    }
    if (token.nesting === 1) {
      around.push(open(token, around));
      continue;
    }
    const made =
      token.nesting === -1
        ? around.pop()
        : { token, children: token.children ? buildNodes(token.children) : [] };
    if (made?.token) {
      const node = makeNode[made.token.type]?.(
        made.token,
        combineTextNodes(made.children),
        made.isTight ?? false,
      );
      around.at(-1)?.children.push(...[node ?? []].flat());
    }
  }
  return combineTextNodes(root.children);
}

let chatParser: MarkdownIt | undefined;

const isDefinition = ({ type }: Token): boolean => type === "reference_definition";

/** By the first line of each; the value is the line behind it. */
function findUnusedDefinitions(tokens: readonly Token[]): Map<number, number> {
  const definitions = tokens.filter(isDefinition);
  const pieces = definitions.length > 0 ? tokens.flatMap(({ children }) => children ?? []) : [];
  const used = new Set(pieces.map(({ meta }) => meta?.label));
  const unused = definitions.filter(({ meta }) => !used.delete(meta?.label));
  return new Map(unused.flatMap(({ map }) => (map ? [map] : [])));
}

const DEFAULT_OPTIONS: ParserOptions = { urlFilter: () => true, minimumHashtagLength: 3 };

/**
 * Reads the markdown of chats. Markup that it doesn't know, or that may do harm, comes out as text, and so does what
 * would not be seen.
 */
export function parse(text: string, options: ParserOptions = DEFAULT_OPTIONS): NodeOf<"document"> {
  const visible = toVisibleText(cutOff(text, MOST_CHARACTERS));
  chatParser ??= createChatParser();
  const read = (unusedDefinitions: Reading["unusedDefinitions"]) => {
    const reading: Reading = { options, unusedDefinitions, entityCount: 0, pieceCount: 0 };
    return chatParser?.parse(visible, { ...reading }) ?? [];
  };
  const tokens = read(new Map());
  const unusedDefinitions = findUnusedDefinitions(tokens);
  const shown = unusedDefinitions.size > 0 ? read(unusedDefinitions) : tokens;
  return { type: "document", children: buildNodes(shown.filter((token) => !isDefinition(token))) };
}
