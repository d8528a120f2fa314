import { type Dialect, readMessage } from "@/utils/markdown/message_tree";
import { isParent, type Node, type NodeOf } from "@/utils/markdown/node";

type Tree = NodeOf<"document">;

/** What it is to draw a text of a few words. More than this doesn't fit on a screen. */
const MOST_WORK = 400;
const CHARACTERS = 20;

function getWork(node: Node): number {
  switch (node.type) {
    case "text":
      return 1 + node.literal.length / CHARACTERS;
    case "codeBlock":
    case "table":
      return 10;
    default:
      return 1;
  }
}

function take(nodes: readonly Node[], budget: { left: number }): Node[] {
  const taken: Node[] = [];
  for (const node of nodes) {
    if (budget.left <= 0) {
      break;
    }
    const end = Math.ceil(budget.left * CHARACTERS);
    budget.left -= getWork(node);
    if (node.type === "text" && budget.left < 0) {
      taken.push({ ...node, literal: node.literal.slice(0, end) });
    } else if (isParent(node) && node.type !== "table") {
      taken.push({ ...node, children: take(node.children, budget) });
    } else {
      taken.push(node);
    }
  }
  return taken;
}

function cut(tree: Tree): Tree {
  const budget = { left: MOST_WORK };
  const children = take(tree.children, budget);
  return budget.left > 0 ? tree : { ...tree, children };
}

const beginnings = new WeakMap<Tree, Tree>();

/** Enough of a message for a place that cuts long ones off. One that is short enough comes back as it is. */
export function getBeginning(tree: Tree): Tree {
  const beginning = beginnings.get(tree) ?? cut(tree);
  beginnings.set(tree, beginning);
  return beginning;
}

/** Whether `getBeginning` leaves something out; most messages are too short to be read for that. */
export function isOverlong(text: string, dialect: Dialect): boolean {
  if (text.length < MOST_WORK) {
    return false;
  }
  const tree = readMessage(text, dialect);
  return getBeginning(tree) !== tree;
}
