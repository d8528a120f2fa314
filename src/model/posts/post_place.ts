import { Posts } from "@/model/constants/posts";
import { isFromWebhook, isSystemMessage } from "@/model/posts/post_utils";
import type { PostRecord } from "@/model/types/posts";

type Post = PostRecord | undefined;

/** Whether the author has written the post soon after another one. */
export function followsOwnPost(post: PostRecord, previous: PostRecord): boolean {
  return (
    post.user_id === previous.user_id &&
    post.create_at - previous.create_at <= Posts.POST_COLLAPSE_TIMEOUT &&
    [post, previous].every((each) => !isFromWebhook(each) && !isSystemMessage(each))
  );
}

/** Whether the post needs no header of its own, since it goes on with what the same author has just said. */
export function isConsecutivePost(post: Post, previous: Post): boolean {
  return (
    post !== undefined &&
    previous !== undefined &&
    followsOwnPost(post, previous) &&
    (post.root_id === previous.root_id || post.root_id === previous.id)
  );
}

interface ReplyPlace {
  isFirstReply: boolean;
  isLastReply: boolean;
  /** The reply begins a run that doesn't follow its root directly, so it says what it belongs to. */
  namesRoot: boolean;
}

/** A neighbour that is asked for but absent is a separator. */
interface Neighbours {
  previousPostId?: string;
  previous: Post;
  next: Post;
}

/** Where a reply stands among the replies to the same post that are drawn in one run. */
export function getReplyPlace(post: PostRecord, { previousPostId, previous, next }: Neighbours): ReplyPlace {
  const followsThread = previous?.id === post.root_id || previous?.root_id === post.root_id;
  const startsRun = Boolean(previousPostId) && !followsThread;
  return {
    isFirstReply: startsRun || !previousPostId,
    isLastReply: next?.root_id !== post.root_id,
    namesRoot: startsRun,
  };
}
