import type { PostRecord } from "@/model/types/posts";
import { PostTypes } from "@/state/action_types/posts";
import type { ActionRecord } from "@/state/types/actions";

export type ReceivedPosts = ActionRecord<"RECEIVED_NEW_POST" | "RECEIVED_POST" | "RECEIVED_POSTS">;

/** Posts as the server sent them, with all their metadata. */
export function getReceivedPosts(action: ReceivedPosts): PostRecord[] {
  return action.type === PostTypes.RECEIVED_POSTS ? Object.values(action.data.posts) : [action.data];
}
