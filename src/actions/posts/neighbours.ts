import { joinChannel } from "@/actions/channels/channel_members";
import { getChannel } from "@/actions/channels/channels";
import type { AsyncOperation } from "@/actions/conventions";
import { getPostsAround, getPostThread } from "@/actions/posts/received_posts";
import { isOpenChannel } from "@/model/channels/channel_utils";
import type { PostList } from "@/model/types/posts";
import * as selectors from "@/selectors/channels";
import { getCurrentUserId } from "@/selectors/common";
import { getPost } from "@/selectors/posts";
import type { Operation } from "@/state/types/actions";

/** How many posts there are on either side of one that is shown in its place. */
export const NEIGHBOUR_COUNT = 10;

/** Loads a channel that is new to this device, and joins it if everybody may. */
function enterChannel(channelId: string): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    if (selectors.getChannel(getState(), channelId)) {
      return;
    }
    const { data: channel } = await dispatch(getChannel(channelId));
    const state = getState();
    if (channel && isOpenChannel(channel) && !selectors.getMyChannelMember(state, channelId)) {
      await dispatch(joinChannel(getCurrentUserId(state), channel.team_id, channelId));
    }
  };
}

/** Loads a post with those before and after it, wherever it is. */
export function loadNeighbours(postId: string): AsyncOperation<PostList> {
  return async (dispatch, getState) => {
    const thread = await dispatch(getPostThread(postId));
    const channelId = getPost(getState(), postId)?.channel_id;
    if (thread.error || !channelId) {
      return thread;
    }
    await dispatch(enterChannel(channelId));
    return dispatch(getPostsAround(channelId, postId, NEIGHBOUR_COUNT));
  };
}
