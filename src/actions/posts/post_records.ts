import { PostTypes } from "@/state/action_types/posts";
import type { ActionFields } from "@/state/types/action_fields";

type DataOf<T extends keyof ActionFields> = ActionFields[T] extends { data: infer Data } ? Data : never;

/** Makes records that carry nothing but their data. */
export const carrying =
  <T extends keyof ActionFields>(type: T) =>
  (data: DataOf<T>) => ({ type, data });

/** A copy that is not newer than the held one changes nothing. */
export const receivedPost = carrying(PostTypes.RECEIVED_POST);
/** Also puts the post in front of its channel's others. */
export const receivedNewPost = carrying(PostTypes.RECEIVED_NEW_POST);
export const receivedPosts = carrying(PostTypes.RECEIVED_POSTS);
/** Leaves a stub in the post's place. */
export const postDeleted = carrying(PostTypes.POST_DELETED);
/** Leaves nothing of the post and its replies. */
export const postRemoved = carrying(PostTypes.POST_REMOVED);

/** Takes the id of the post whose thread is open, or the empty text. */
export const selectPost = carrying(PostTypes.RECEIVED_POST_SELECTED);
