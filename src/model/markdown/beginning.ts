import { type Dialect, readMessage } from "@/model/markdown/message_tree";
import { isParent, type Node, type NodeOf } from "@/model/markdown/node";
import { getAllWords } from "@/model/markdown/plain_words";

type Tree = NodeOf<"document">;

/** The work that fits on a screen. To draw a text of a few words counts as one. */
export const SCREENFUL = 400;
const CHARACTERS = 20;
/** More is tiring to listen to. */
const MOST_SPOKEN = 200;

function getWork(node: Node): number {
  switch (node.type) {
    case "text":
    case "code":
    case "htmlInline":
    case "htmlBlock":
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
    if ("literal" in node && node.type !== "codeBlock" && budget.left < 0) {
      taken.push({ ...node, literal: node.literal.slice(0, end) });
    } else if (isParent(node) && node.type !== "table") {
      taken.push({ ...node, children: take(node.children, budget) });
    } else {
      taken.push(node);
    }
  }
  return taken;
}

function cut(tree: Tree, most: number): Tree {
  const budget = { left: most };
  const children = take(tree.children, budget);
  return budget.left > 0 ? tree : { ...tree, children };
}

const beginnings = new WeakMap<Tree, Map<number, Tree>>();

/** As much of a message as can be drawn with that work. One that is short enough comes back as it is. */
export function getBeginning(tree: Tree, most = SCREENFUL): Tree {
  const known = beginnings.get(tree) ?? new Map<number, Tree>();
  beginnings.set(tree, known);
  const beginning = known.get(most) ?? cut(tree, most);
  known.set(most, beginning);
  return beginning;
}

/** Whether `getBeginning` leaves something out; most messages are too short to be read for that. */
export function isOverlong(text: string, dialect: Dialect, most = SCREENFUL): boolean {
  if (text.length < most) {
    return false;
  }
  const tree = readMessage(text, dialect);
  return getBeginning(tree, most) !== tree;
}

/** What is said of a message to those who hear it, in place of all that it says. */
export function getFirstWords(message: string, dialect: Dialect): string {
  const words = getAllWords(getBeginning(readMessage(message, dialect)));
  return words.slice(0, MOST_SPOKEN).trim();
}
