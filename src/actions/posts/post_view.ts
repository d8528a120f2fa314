/*
 * Builds what is dispatched for a notice that lives only in the store and for choices from menus.
 * The two operations do their work when they are dispatched, while the selector's function returns
 * a plain record. Nothing here reports back to the caller.
 */
import { doPostAction } from "@/actions/integrations/integrations";
import { getNextPostTime } from "@/actions/posts/next_post_time";
import { receivedNewPost } from "@/actions/posts/post_records";
import { Posts } from "@/model/constants/posts";
import type { PostRecord } from "@/model/types/posts";
import type { UserRecord } from "@/model/types/users";
import { ViewActionTypes } from "@/state/action_types/views";
import type { ActionRecord, Operation } from "@/state/types/actions";
import type { SelectedMenuAction } from "@/state/types/views";
import { generateId } from "@/utils/generate_id";

/** Tells the user alone that they have added somebody to the channel. */
export function sendAddToChannelEphemeralPost(
  user: Pick<UserRecord, "id" | "username">,
  addedUsername: string,
  message: string,
  channelId: string,
  rootId = "",
): Operation {
  return (dispatch, getState) => {
    // Read at dispatch, so that the time fits the posts that the channel holds by then.
    const time = getNextPostTime(getState(), channelId);
    const notice: PostRecord = {
      id: generateId(),
      user_id: user.id,
      channel_id: channelId,
      message,
      type: Posts.POST_TYPES.EPHEMERAL_ADD_TO_CHANNEL,
      create_at: time,
      update_at: time,
      edit_at: 0,
      delete_at: 0,
      root_id: rootId,
      parent_id: rootId,
      props: { username: user.username, addedUsername },
    };
    // The record carries no offline effect, unlike that of a written post, so this dispatch queues
    // no request to create the post.
    dispatch(receivedNewPost(notice));
  };
}

/** What the selector screen offers, and whom it tells of the choice. */
export const setAutocompleteSelector = (
  dataSource: SelectedMenuAction["dataSource"],
  onSelect: SelectedMenuAction["onSelect"],
  options: SelectedMenuAction["options"],
): ActionRecord => ({ type: ViewActionTypes.SELECTED_ACTION_MENU, data: { dataSource, onSelect, options } });

/** Chooses from a menu in a post, which shows the choice at once. */
export function selectAttachmentMenuAction(
  postId: string,
  actionId: string,
  text: string,
  value: string,
): Operation {
  return (dispatch) => {
    // Keyed by the action's id, which tells apart the menus of one post.
    const data = { [actionId]: { text, value } };
    // The choice goes into the store before the request starts, so showing it needs no answer. The
    // text is kept only here; the request takes the value alone.
    dispatch({ type: ViewActionTypes.SUBMIT_ATTACHMENT_MENU_ACTION, postId, data });
    dispatch(doPostAction(postId, actionId, value));
  };
}
