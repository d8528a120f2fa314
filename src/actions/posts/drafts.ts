import { type AsyncOperation, callServer } from "@/actions/conventions";
import { withRetries } from "@/actions/live/with_retries";
import { receivedPost } from "@/actions/posts/post_records";
import { isRefusal } from "@/client/client_error";
import { Vadivi4 } from "@/client/vadivi4";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { getCurrentUserId } from "@/selectors/common";
import { getDraft } from "@/selectors/drafts";
import { ViewActionTypes } from "@/state/action_types/views";
import type { ActionRecord, Operation } from "@/state/types/actions";
import type { DraftPlace } from "@/state/types/views";

export const handlePostDraftChanged = (channelId: string, draft: string): ActionRecord => ({
  type: ViewActionTypes.POST_DRAFT_CHANGED,
  channelId,
  draft,
});

export const handleCommentDraftChanged = (rootId: string, draft: string): ActionRecord => ({
  type: ViewActionTypes.COMMENT_DRAFT_CHANGED,
  rootId,
  draft,
});

/** Whatever a logout has closed leaves nothing in the drafts of the next user. */
export function addToDraft(record: ActionRecord): Operation {
  return (dispatch, getState) => {
    if (getCurrentUserId(getState())) {
      dispatch(record);
    }
  };
}

export const saveDraft = ({ channelId, rootId }: DraftPlace, text: string): Operation =>
  addToDraft(rootId ? handleCommentDraftChanged(rootId, text) : handlePostDraftChanged(channelId, text));

/** Puts a text that could not be sent back where it was written, unless something else stands there by now. */
export function giveBackText(place: DraftPlace, text: string): Operation<boolean> {
  return (dispatch, getState) => {
    AppEventEmitter.emit("save_drafts");
    const isFree = getDraft(getState(), place).draft === "";
    if (isFree) {
      dispatch(saveDraft(place, text));
    }
    return isFree;
  };
}

/** An open thread covers the channel and its composer. */
export function insertToDraft(text: string): Operation {
  return (_dispatch, getState) => {
    const isInThread = Boolean(getState().entities.posts.selectedPostId);
    AppEventEmitter.emit(isInThread ? "insert_to_comment" : "insert_to_draft", text);
  };
}

/**
 * Whether the server refuses the user the place: they have left its channel, or what they were answering is deleted. If
 * it isn't, that tells its channel, which they may have left.
 */
export function isPlaceLost({ channelId, rootId }: DraftPlace): Operation<Promise<boolean>> {
  const isSilent = true;
  const ask: AsyncOperation<unknown> = rootId
    ? callServer({ call: () => Vadivi4.getPost(rootId), records: (root) => [receivedPost(root)], isSilent })
    : callServer({ call: () => Vadivi4.getMyChannelMember(channelId), isSilent });
  return async (dispatch) => {
    const { error } = await dispatch(withRetries(ask));
    return error !== undefined && isRefusal(error);
  };
}
