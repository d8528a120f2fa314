/*
 * Turns an announced post into steps: store and count it, load what it needs and then notify, and
 * mark its author as online. Loading and notifying form one operation of their own, so storing the
 * post doesn't wait for them.
 */
import { type EventHandler, read } from "@/actions/live/event_handler";
import { handleNewPost } from "@/actions/live/live_posts";
import { notifyOfPost } from "@/actions/live/post_notice";
import { receivedStatus } from "@/actions/people/presence";
import { getProfilesAndStatusesForPosts } from "@/actions/posts/post_needs";
import type { EventData } from "@/client/websocket_client";
import { General } from "@/model/constants/general";
import { fromAutoResponder } from "@/model/posts/post_utils";
import type { PostRecord } from "@/model/types/posts";
import { getCurrentUserId } from "@/selectors/common";
import type { Operation } from "@/state/types/actions";

/** Whoever is told of a message wants to know who has written it. */
const loadNeedsAndNotify =
  (post: PostRecord, data: EventData): Operation<Promise<void>> =>
  async (dispatch) => {
    // The notice has to wait for this; sent earlier, it might not know the author's name yet.
    await dispatch(loadNeedsOf(post));
    dispatch(notifyOfPost(post, data));
  };

export const loadNeedsOf =
  (post: PostRecord): Operation<Promise<void>> =>
  (dispatch, getState) =>
    getProfilesAndStatusesForPosts([post], dispatch, getState);

export const receiveNewPost: EventHandler = (event, state) => {
  const post = read(event, "post");
  // Posts without an author and the user's own say nothing about another's presence. Automatic
  // answers are left out below, since they are sent without their author being there.
  const isByAnother = Boolean(post.user_id) && post.user_id !== getCurrentUserId(state);
  return [
    handleNewPost(post, event.data),
    loadNeedsAndNotify(post, event.data),
    ...(isByAnother && !fromAutoResponder(post) ? [receivedStatus(post.user_id, General.ONLINE)] : []),
  ];
};
