import { PostTypes } from "@/state/action_types/posts";
import { createReducer } from "@/state/reducers/create_reducer";

function without(ids: string[], id: string | undefined): string[] {
  return id && ids.includes(id) ? ids.filter((other) => other !== id) : ids;
}

/** The posts that are being sent, oldest first. */
export const handlePendingPosts = createReducer<string[]>([], {
  [PostTypes.RECEIVED_NEW_POST]: (ids, { data }) => {
    const { pending_post_id: id } = data;
    return id && !ids.includes(id) ? [...ids, id] : ids;
  },
  [PostTypes.RECEIVED_POST]: (ids, { data }) => without(ids, data.pending_post_id),
  [PostTypes.POST_REMOVED]: (ids, { data }) => without(ids, data.id),
});
