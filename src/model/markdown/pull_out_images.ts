import { isBlank, isParent, type Node, type NodeOf, type ParentNode } from "@/model/markdown/node";

/** A line needs neither the blanks nor the breaks that stood beside a picture. */
function trimLine(children: readonly Node[]): Node[] {
  const end = children.findLastIndex((child) => !isBlank(child)) + 1;
  const [first, ...rest] = children.slice(0, end).slice(children.findIndex((child) => !isBlank(child)));
  if (first?.type === "text") {
    return [{ ...first, literal: first.literal.trimStart() }, ...rest];
  }
  return first ? [first, ...rest] : [];
}

function copyWith(parent: ParentNode, children: Node[], isContinued: boolean): Node {
  switch (parent.type) {
    case "item":
    case "blockQuote":
      return { ...parent, children, continue: isContinued };
    case "list": {
      const [first] = children;
      return { ...parent, children, start: first?.type === "item" ? first.index : parent.start };
    }
    default:
      return { ...parent, children: trimLine(children) };
  }
}

/** The node's parts before, between and after its pictures, and these themselves. */
function split(node: Node): Node[] {
  if (!isParent(node) || node.type === "image" || node.type === "table") {
    return [node];
  }
  const parts: Node[] = [];
  let children: Node[] = [];
  for (const part of node.children.flatMap(split)) {
    if (part.type === "image") {
      parts.push(copyWith(node, children, parts.length > 0));
      parts.push(node.type === "link" ? { ...part, linkDestination: node.href } : part);
      children = [];
    } else {
      children.push(part);
    }
  }
  return parts.length > 0 ? [...parts, copyWith(node, children, true)] : [node];
}

/** Gives every picture a place of its own between the blocks. Those in tables stay in their cells. */
export function pullOutImages(document: NodeOf<"document">): NodeOf<"document"> {
  const children = document.children.flatMap((block) =>
    split(block).filter((part, place) => place === 0 || !isBlank(part)),
  );
  return { type: "document", children };
}
