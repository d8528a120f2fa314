export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === "object" && value !== null && !Array.isArray(value) && !(value instanceof Set);
}

/**
 * Replaces what lies `depth` levels down in a tree by what the other tree has there. What it lacks stays, and
 * what the first does not know is left out.
 */
export function layOver<Tree>(tree: Tree, other: unknown, depth: number): Tree;
export function layOver(tree: unknown, other: unknown, depth: number): unknown {
  if (other === undefined) {
    return tree;
  }
  if (depth === 0 || !isRecord(tree) || !isRecord(other)) {
    return other;
  }
  return Object.fromEntries(
    Object.entries(tree).map(([key, value]) => [key, layOver(value, other[key], depth - 1)]),
  );
}
