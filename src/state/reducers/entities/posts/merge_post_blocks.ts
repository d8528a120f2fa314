import { comparePosts, findOldestStored, isStoredByServer } from "@/model/posts/post_utils";
import type { PostBlock, PostsById } from "@/model/types/posts";

/** The times between which nothing is missing. */
function getSpan({ order }: PostBlock, posts: PostsById): { newest: number; oldest: number } {
  const newest = posts[order.find((id) => isStoredByServer(posts[id])) ?? ""];
  return { newest: newest?.create_at ?? 0, oldest: findOldestStored(order, posts)?.create_at ?? 0 };
}

export function removeEmptyPostBlocks(blocks: PostBlock[]): PostBlock[] {
  return blocks.filter(({ order }) => order.length > 0);
}

/** Joins two stretches; hands back the first when the second adds nothing. */
export function mergePostOrder(first: string[], second: string[], posts: PostsById): string[] {
  const held = new Set(first);
  const added = second.filter((id) => !held.has(id));
  if (added.length === 0) {
    return first;
  }
  return [...first, ...added]
    .flatMap((id) => posts[id] ?? [])
    .sort(comparePosts)
    .map(({ id }) => id);
}

/** Joins the blocks that meet or overlap in time; hands back the given list when none do. */
export function mergePostBlocks(blocks: PostBlock[], posts: PostsById): PostBlock[] {
  const stretches = removeEmptyPostBlocks(blocks)
    .map((block) => ({ block, ...getSpan(block, posts) }))
    .sort((a, b) => b.newest - a.newest);
  const merged: typeof stretches = [];
  for (const stretch of stretches) {
    const newer = merged.at(-1);
    if (newer && newer.oldest <= stretch.newest) {
      newer.block = {
        order: mergePostOrder(newer.block.order, stretch.block.order, posts),
        recent: newer.block.recent || stretch.block.recent,
      };
      newer.oldest = Math.min(newer.oldest, stretch.oldest);
    } else {
      merged.push(stretch);
    }
  }
  return merged.length === blocks.length ? blocks : merged.map(({ block }) => block);
}
