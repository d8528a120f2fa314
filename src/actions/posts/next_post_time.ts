import { getPost, getPostIdsInChannel, getUnsentPosts, isPostIdSending } from "@/selectors/posts";
import type { StoreState } from "@/state/types/store";

/**
 * Puts a post that only this device has after those that are there, though its clock may be slow. Those that are
 * still being sent will come later.
 */
export function getNextPostTime(state: StoreState, channelId: string): number {
  const newest = getPostIdsInChannel(state, channelId)?.find((id) => !isPostIdSending(state, id));
  // They have no place in a channel that is not loaded yet.
  const unsent = getUnsentPosts(state).filter((post) => post.channel_id === channelId);
  const times = [getPost(state, newest ?? ""), ...unsent].map((post) => (post?.create_at ?? 0) + 1);
  return Math.max(Date.now(), ...times);
}
