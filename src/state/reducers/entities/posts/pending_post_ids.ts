import { PostTypes } from "@/state/action_types/posts";
import { createLastingReducer } from "@/state/reducers/create_reducer";

function without(ids: string[], id: string | undefined): string[] {
  return id && ids.includes(id) ? ids.filter((other) => other !== id) : ids;
}

/** The posts that are being sent, oldest first. */
export const handlePendingPosts = createLastingReducer<string[]>([], {
  [PostTypes.RECEIVED_NEW_POST]: (ids, { data }) => {
    const { id, pending_post_id: pendingId, failed } = data;
    // Posts of others come with the pending ids that they had elsewhere.
    if (id !== pendingId || failed) {
      return without(ids, pendingId);
    }
    return ids.includes(id) ? ids : [...ids, id];
  },
  [PostTypes.RECEIVED_POST]: (ids, { data }) => without(ids, data.pending_post_id),
  [PostTypes.POST_REMOVED]: (ids, { data }) => without(ids, data.id),
});
