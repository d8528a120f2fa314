import { isPostPendingOrFailed } from "@/model/posts/post_utils";
import type { PostBlock, PostRecord } from "@/model/types/posts";

type PostsById = Readonly<Record<string, PostRecord>>;

function getCreateAt(id: string | undefined, posts: PostsById): number {
  return (id && posts[id]?.create_at) || 0;
}

export function isSent(id: string, posts: PostsById): boolean {
  const post = posts[id];
  return post !== undefined && !isPostPendingOrFailed(post);
}

/**
 * Of the posts that the server has timed: an unsent one carries the time of this device's clock. Neither the first
 * nor the last need be the newest or oldest, since a sent post stays where it was shown.
 */
function getTimes({ order }: PostBlock, posts: PostsById): number[] {
  const sent = order.filter((id) => isSent(id, posts));
  return (sent.length > 0 ? sent : order).map((id) => getCreateAt(id, posts));
}

export function removeEmptyPostBlocks(blocks: PostBlock[]): PostBlock[] {
  return blocks.filter(({ order }) => order.length > 0);
}

/** Joins two stretches, newest first; hands back the first when the second adds nothing. */
export function mergePostOrder(first: string[], second: string[], posts: PostsById): string[] {
  const held = new Set(first);
  const added = second.filter((id) => !held.has(id));
  if (added.length === 0) {
    return first;
  }
  return [...first, ...added].sort((a, b) => getCreateAt(b, posts) - getCreateAt(a, posts));
}

/** Joins the blocks that meet or overlap in time; hands back the given list when none do. */
export function mergePostBlocks(blocks: PostBlock[], posts: PostsById): PostBlock[] {
  const stretches = removeEmptyPostBlocks(blocks)
    .map((block) => {
      const times = getTimes(block, posts);
      return { block, newest: Math.max(...times), oldest: Math.min(...times) };
    })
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
