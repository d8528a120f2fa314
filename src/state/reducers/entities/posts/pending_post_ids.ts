import { getPendingId } from "@/model/posts/post_utils";
import type { PostsById } from "@/model/types/posts";
import { PostTypes } from "@/state/action_types/posts";
import type { ActionRecord } from "@/state/types/actions";

/**
 * The posts that are being sent, oldest first. What is not among them doesn't go out, so each stays until it is sent,
 * deleted or shown as failed.
 */
export function handlePendingPosts(
  ids: string[] | undefined = [],
  action: ActionRecord,
  posts: PostsById,
): string[] {
  const isSending = (id: string) => posts[id] !== undefined && !posts[id].failed;
  const left = ids.every(isSending) ? ids : ids.filter(isSending);
  if (action.type !== PostTypes.RECEIVED_NEW_POST) {
    return left;
  }
  const { id } = action.data;
  const isNew = id === getPendingId(action.data) && isSending(id) && !left.includes(id);
  return isNew ? [...left, id] : left;
}
