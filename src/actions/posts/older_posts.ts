import { findFirstPost, retryGetPostsAction } from "@/actions/posts/channel_posts";
import { getPostsBefore } from "@/actions/posts/received_posts";
import { Posts } from "@/model/constants/posts";
import { findOldestStored } from "@/model/posts/post_utils";
import { getAllPosts, getPostIdsInChannel } from "@/selectors/posts";
import { ViewActionTypes } from "@/state/action_types/views";
import { batchActions } from "@/state/batch_actions";
import type { ActionRecord, Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import { Telemetry } from "@/utils/telemetry";

/** Shows the posts before the oldest one on screen, as many as are held and come in one load. */
function showMore(state: StoreState, channelId: string, oldestPostId: string): ActionRecord {
  const heldIds = getPostIdsInChannel(state, channelId) ?? [];
  const count = Math.min(heldIds.indexOf(oldestPostId) + 1 + Posts.POST_CHUNK_SIZE, heldIds.length);
  const amount = count - (state.views.channel.postVisibility[channelId] ?? 0);
  return { type: ViewActionTypes.INCREASE_POST_VISIBILITY, data: channelId, amount };
}

/** Shows more of what is held and, once that runs short, loads older posts. Resolves to whether there may be more. */
export function increasePostVisibility(
  channelId: string,
  oldestPostId?: string,
): Operation<Promise<boolean>> {
  return async (dispatch, getState) => {
    if (!oldestPostId || getState().views.channel.loadingPosts[channelId]) {
      return true;
    }
    const heldIds = getPostIdsInChannel(getState(), channelId) ?? [];
    if (heldIds.at(-1) !== oldestPostId) {
      dispatch(showMore(getState(), channelId, oldestPostId));
      return true;
    }

    Telemetry.reset();
    Telemetry.start(["posts:loading"]);
    dispatch({ type: ViewActionTypes.LOADING_POSTS, data: true, channelId });
    // The server knows nothing of a post that could not be sent.
    const { id: beforePostId } = findOldestStored(heldIds, getAllPosts(getState())) ?? { id: oldestPostId };
    const older = await dispatch(retryGetPostsAction(channelId, getPostsBefore(channelId, beforePostId)));
    // Taking them in and showing them are two steps for somebody who scrolls meanwhile.
    await new Promise((resolve) => setTimeout(resolve));
    const hasMore = older !== null && older.order.length >= Posts.POST_CHUNK_SIZE;
    const done: ActionRecord = { type: ViewActionTypes.LOADING_POSTS, data: false, channelId };
    const found = older
      ? [showMore(getState(), channelId, oldestPostId), ...findFirstPost(getState(), channelId, older)]
      : [];
    dispatch(batchActions([done, ...found]));
    Telemetry.end(["posts:loading"]);
    Telemetry.save();
    return hasMore;
  };
}
