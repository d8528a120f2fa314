import type { ParserOptions } from "@/model/markdown/entities";
import { highlightMentions, type MentionKey } from "@/model/markdown/highlight_mentions";
import { isBlank, type NodeOf } from "@/model/markdown/node";
import { parse } from "@/model/markdown/parser";
import { pullOutImages } from "@/model/markdown/pull_out_images";
import { toVisibleText } from "@/utils/visible_text";

/** How messages are read on this server, by this user. */
export interface Dialect extends ParserOptions {
  mentionKeys: readonly MentionKey[];
}

type Tree = NodeOf<"document">;

const MOST_TREES = 500;

const treesByDialect = new WeakMap<Dialect, Map<string, Tree>>();

function read(text: string, dialect: Dialect): Tree {
  const tree = parse(text, dialect);
  if (text.trim() && isBlank(tree)) {
    // A lone "-" is a list without words, but to its author it is a "-".
    return {
      type: "document",
      children: [{ type: "paragraph", children: [{ type: "text", literal: toVisibleText(text) }] }],
    };
  }
  return highlightMentions(pullOutImages(tree), dialect.mentionKeys);
}

/** Rows come and go while a list scrolls, so a message that was read once is kept for a while. */
export function readMessage(text: string, dialect: Dialect): Tree {
  const trees = treesByDialect.get(dialect) ?? new Map<string, Tree>();
  treesByDialect.set(dialect, trees);
  const tree = trees.get(text) ?? read(text, dialect);
  trees.delete(text);
  trees.set(text, tree);
  const [oldest] = trees.keys();
  if (trees.size > MOST_TREES && oldest !== undefined) {
    trees.delete(oldest);
  }
  return tree;
}

/** Says that the message was changed, at the end of its last line. */
export function markEdited({ type, children }: Tree): Tree {
  const last = children.at(-1);
  const hasLine = last?.type === "paragraph" || last?.type === "heading";
  const line = hasLine ? last : ({ type: "paragraph", children: [] } as const);
  const marked = { ...line, children: [...line.children, { type: "editedIndicator" } as const] };
  return { type, children: [...(hasLine ? children.slice(0, -1) : children), marked] };
}
