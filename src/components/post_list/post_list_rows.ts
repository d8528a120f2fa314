import { getItemKind, getLastPostIndex, type PostListItemKind } from "@/model/posts/post_list_items";

/** An entry of a post list with its neighbours, which the looks of a post depend on. */
export interface PostListRow {
  id: string;
  kind: PostListItemKind;
  olderId?: string;
  newerId?: string;
  /** There are older posts, but none is in the list: nothing but the line of its day stands above it. */
  hasMoreAbove: boolean;
  isOldestPost: boolean;
}

/** The rows from top to bottom, of entries that come newest first. */
export function getPostListRows(entries: readonly string[], hasOlderPosts: boolean): PostListRow[] {
  const oldestPost = getLastPostIndex(entries);
  return entries
    .map((id, place) => ({
      id,
      kind: getItemKind(id),
      olderId: entries[place + 1],
      newerId: entries[place - 1],
      hasMoreAbove: hasOlderPosts && place === entries.length - 2,
      isOldestPost: place === oldestPost,
    }))
    .reverse();
}
