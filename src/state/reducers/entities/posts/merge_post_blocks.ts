import type { PostBlock, PostRecord } from "@/state/types/posts";
import { isPostPendingOrFailed } from "@/utils/post_utils";

type PostsById = Readonly<Record<string, PostRecord>>;

function getCreateAt(id: string | undefined, posts: PostsById): number {
  return (id && posts[id]?.create_at) || 0;
}

/**
 * An unsent post stands first whatever its age and carries the time of this device's clock, so it says nothing
 * about where a block begins or ends.
 */
export function isSent(id: string, posts: PostsById): boolean {
  const post = posts[id];
  return post !== undefined && !isPostPendingOrFailed(post);
}

function getNewestTime({ order }: PostBlock, posts: PostsById): number {
  return getCreateAt(order.find((id) => isSent(id, posts)) ?? order[0], posts);
}

function getOldestTime({ order }: PostBlock, posts: PostsById): number {
  return getCreateAt(order.findLast((id) => isSent(id, posts)) ?? order.at(-1), posts);
}

export function removeEmptyPostBlocks(blocks: PostBlock[]): PostBlock[] {
  return blocks.filter(({ order }) => order.length > 0);
}

/** Joins two stretches, newest first; hands back the first when the second adds nothing. */
export function mergePostOrder(first: string[], second: string[], posts: PostsById): string[] {
  const held = new Set(first);
  const added = second.filter((id) => !held.has(id));
  if (added.length === 0) return first;
  return [...first, ...added].sort((a, b) => getCreateAt(b, posts) - getCreateAt(a, posts));
}

/** Joins the blocks that meet or overlap in time; hands back the given list when none do. */
export function mergePostBlocks(blocks: PostBlock[], posts: PostsById): PostBlock[] {
  const newestFirst = removeEmptyPostBlocks(blocks).sort(
    (a, b) => getNewestTime(b, posts) - getNewestTime(a, posts),
  );
  const merged: PostBlock[] = [];
  for (const block of newestFirst) {
    const newer = merged.at(-1);
    if (newer && getOldestTime(newer, posts) <= getNewestTime(block, posts)) {
      merged[merged.length - 1] = {
        order: mergePostOrder(newer.order, block.order, posts),
        recent: newer.recent || block.recent,
      };
    } else {
      merged.push(block);
    }
  }
  return merged.length === blocks.length ? blocks : merged;
}
