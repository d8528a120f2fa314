interface Parent {
  children: Node[];
}

interface Leaf {
  literal: string;
}

export type Alignment = "" | "left" | "center" | "right";

interface NodeFields {
  document: Parent;
  text: Leaf;
  emph: Parent;
  strong: Parent;
  del: Parent;
  code: Leaf;
  link: Parent & { href: string };
  /** The children are the alternative text. */
  image: Parent & { src: string; linkDestination?: string };
  atMention: { mentionName: string };
  channelLink: { channelName: string };
  hashtag: { hashtag: string };
  /** The literal is what was written, such as ":)". */
  emoji: Leaf & { emojiName: string };
  paragraph: Parent;
  heading: Parent & { level: number };
  codeBlock: Leaf & { language: string };
  /** `continue` marks what goes on after a picture that stood inside. */
  blockQuote: Parent & { continue?: boolean };
  list: Parent & { isOrdered: boolean; start: number; tight: boolean };
  item: Parent & { index: number; continue?: boolean };
  hardBreak: object;
  softBreak: object;
  thematicBreak: object;
  htmlBlock: Leaf;
  htmlInline: Leaf;
  table: Parent & { numColumns: number };
  table_row: Parent;
  table_cell: Parent & { align: Alignment };
  mention_highlight: Parent;
  editedIndicator: object;
}

export type NodeType = keyof NodeFields;

export type NodeOf<Type extends NodeType> = { [Each in Type]: { type: Each } & NodeFields[Each] }[Type];

/** What a message is made of. Rows share their trees, so rework one by making a new one. */
export type Node = NodeOf<NodeType>;

export type ParentNode = Extract<Node, Parent>;

export const isParent = (node: Node): node is ParentNode => "children" in node;

/** Whether nothing but a gap would be drawn. */
export function isBlank(node: Node): boolean {
  if (isParent(node)) {
    return node.type !== "image" && node.children.every(isBlank);
  }
  return (
    node.type === "softBreak" || node.type === "hardBreak" || (node.type === "text" && !node.literal.trim())
  );
}
