import { getAllPosts, getPostIdsInChannel, isPostIdSending } from "@/selectors/posts";
import type { StoreState } from "@/state/types/store";

/**
 * Puts a post that only this device has after those that are there, though its clock may be slow. Those that are
 * still being sent will come later.
 */
export function getNextPostTime(state: StoreState, channelId: string): number {
  const newest = getPostIdsInChannel(state, channelId)?.find((id) => !isPostIdSending(state, id));
  return Math.max(Date.now(), (getAllPosts(state)[newest ?? ""]?.create_at ?? 0) + 1);
}
