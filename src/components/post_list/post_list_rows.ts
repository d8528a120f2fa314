import { getLastPostIndex } from "@/utils/post_list_items";

/** An entry of a post list and its neighbours, which the looks of a post depend on. */
export interface PostListRow {
  id: string;
  olderId?: string;
  newerId?: string;
  isOldestPost: boolean;
}

/** The rows from top to bottom, of entries that come newest first. */
export function getPostListRows(entries: readonly string[]): PostListRow[] {
  const oldestPost = getLastPostIndex(entries);
  return entries
    .map((id, place) => ({
      id,
      olderId: entries[place + 1],
      newerId: entries[place - 1],
      isOldestPost: place === oldestPost,
    }))
    .reverse();
}

export const isSameRow = (a: PostListRow, b: PostListRow): boolean =>
  a.id === b.id && a.olderId === b.olderId && a.newerId === b.newerId && a.isOldestPost === b.isOldestPost;
