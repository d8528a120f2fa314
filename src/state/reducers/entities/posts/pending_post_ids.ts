import { getPendingId } from "@/model/posts/post_utils";
import { PostTypes } from "@/state/action_types/posts";
import { createLastingReducer } from "@/state/reducers/create_reducer";

function without(ids: string[], id: string): string[] {
  return id && ids.includes(id) ? ids.filter((other) => other !== id) : ids;
}

/** The posts that are being sent, oldest first. */
export const handlePendingPosts = createLastingReducer<string[]>([], {
  [PostTypes.RECEIVED_NEW_POST]: (ids, { data }) => {
    const { id, failed } = data;
    const pendingId = getPendingId(data);
    if (id !== pendingId || failed) {
      return without(ids, pendingId);
    }
    return ids.includes(id) ? ids : [...ids, id];
  },
  [PostTypes.RECEIVED_POST]: (ids, { data }) => without(ids, getPendingId(data)),
  [PostTypes.POST_REMOVED]: (ids, { data }) => without(ids, data.id),
});
