import type { ReactNode } from "react";
import { join } from "@/components/join";
import { isParent, type Node, type NodeOf, type NodeType, type ParentNode } from "@/model/markdown/node";

/** What a drawing rule knows besides its node. */
export interface Drawing {
  /** The node's children, already drawn. */
  children: ReactNode;
  /** The same, each for itself. */
  parts: readonly ReactNode[];
  /** The nodes around it, the outermost first. */
  context: readonly ParentNode[];
  /** Nothing shows before it in the node around it. */
  first: boolean;
}

export type Renderers = { [Type in NodeType]?: (node: NodeOf<Type>, drawing: Drawing) => ReactNode };

function drawAll(nodes: readonly Node[], renderers: Renderers, context: readonly ParentNode[]): ReactNode[] {
  const drawn: ReactNode[] = [];
  for (const node of nodes) {
    const element = drawNode(node, renderers, context, drawn.length === 0);
    if (element !== null) {
      drawn.push(element);
    }
  }
  return drawn;
}

function drawNode(
  node: Node,
  renderers: Renderers,
  context: readonly ParentNode[],
  first: boolean,
): ReactNode {
  const parts = isParent(node) ? drawAll(node.children, renderers, [...context, node]) : [];
  const children = join(parts);
  const rule = renderers[node.type] as ((node: Node, drawing: Drawing) => ReactNode) | undefined;
  if (rule) {
    return rule(node, { children, parts, context, first });
  }
  return "literal" in node ? node.literal : children;
}

/** Draws a tree from the leaves up. A type without a rule shows what was written, or its children. */
export const renderMarkdown = ({ children }: NodeOf<"document">, renderers: Renderers): ReactNode =>
  join(drawAll(children, renderers, []));

export const isInside = ({ context }: Drawing, type: NodeType): boolean =>
  context.some((node) => node.type === type);
