// Rules that no screen needs yet.

import { Posts } from "@/model/constants/posts";
import {
  getPostIdsForCombinedUserActivityPost,
  isCombinedUserActivityPost,
  isPostRow,
} from "@/model/posts/post_list_items";
import type { PostRecord } from "@/model/types/posts";

/**
 * Gives a list in either case, so the callers can pick its first or last id without knowing which
 * kind of row it was.
 */
function getPostIdsOfRow(id: string): string[] {
  return isCombinedUserActivityPost(id) ? getPostIdsForCombinedUserActivityPost(id) : [id];
}

export function getFirstPostId(ids: readonly string[]): string {
  const row = ids.find(isPostRow);
  return row === undefined ? "" : (getPostIdsOfRow(row)[0] ?? "");
}

/**
 * Takes the last id inside the last post row, since a combined row stands for several posts. Other
 * rows are skipped, and a list without posts gives an empty string.
 */
export function getLastPostId(ids: readonly string[]): string {
  const row = ids.filter(isPostRow).at(-1);
  return row === undefined ? "" : (getPostIdsOfRow(row).at(-1) ?? "");
}

export function isMeMessage(post: PostRecord): boolean {
  return post.type === Posts.POST_TYPES.ME;
}

export function getLastCreateAt(posts: readonly PostRecord[]): number {
  // Starts from 0, which is also the result for an empty list. The posts need no order.
  return posts.reduce((latest, post) => Math.max(latest, post.create_at), 0);
}
