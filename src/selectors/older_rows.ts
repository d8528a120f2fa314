import { addRows, isHidden, type Look, NOTHING, type Stretch } from "@/model/posts/post_rows";
import { isUserActivityPost } from "@/model/posts/post_utils";
import type { PostRecord, PostsById } from "@/model/types/posts";
import { findChangedKeys } from "@/utils/large_record";

/** So many of the newest posts are looked at after each change, and up to twice as many. */
const RECENT_POSTS = 100;

/** Where the older posts begin. A run of joins must not be cut in two, so the first of them is an ordinary post. */
function findOlderPosts(postIds: readonly string[], posts: PostsById, look: Look): number {
  const isOrdinary = (post: PostRecord | undefined) =>
    post !== undefined && !isUserActivityPost(post.type) && !isHidden(post, posts, look);
  const place = postIds.findIndex((id, index) => index >= RECENT_POSTS && isOrdinary(posts[id]));
  return place < 0 ? postIds.length : place;
}

/**
 * Live events concern the newest posts. The rows of the older ones are kept until one of these changes: to look at
 * twenty thousand posts for each message takes twenty milliseconds.
 */
export function makeGetOlderRows() {
  let kept:
    | { postIds: readonly string[]; own: ReadonlySet<string>; posts: PostsById; look: Look; stretch: Stretch }
    | undefined;

  function isKept(postIds: readonly string[], posts: PostsById, look: Look): boolean {
    if (!kept || kept.look !== look) {
      return false;
    }
    const { own } = kept;
    const recentCount = postIds.length - kept.postIds.length;
    return (
      recentCount >= 0 &&
      recentCount <= 2 * RECENT_POSTS &&
      kept.postIds.every((id, index) => id === postIds[recentCount + index]) &&
      ![...findChangedKeys(kept.posts, posts)].some((id) => own.has(id))
    );
  }

  return (postIds: readonly string[], posts: PostsById, look: Look) => {
    if (kept && isKept(postIds, posts, look)) {
      kept.posts = posts;
    } else {
      const olderIds = postIds.slice(findOlderPosts(postIds, posts, look));
      const stretch = addRows(NOTHING, olderIds, posts, look);
      kept = { postIds: olderIds, own: new Set(olderIds), posts, look, stretch };
    }
    return kept;
  };
}
