/*
 * Describes a changed channel draft as a plain action, and sends text to be inserted past the
 * store as an app event: with a post selected it goes to the comment, otherwise to the draft.
 */
import { INSERT_TO_COMMENT, INSERT_TO_DRAFT } from "@/state/constants/composer";
import { ViewTypes } from "@/state/constants/view";
import type { ActionRecord, Operation } from "@/state/types/actions";
import { AppEventEmitter } from "@/utils/app_event_emitter";

export const handlePostDraftChanged = (channelId: string, draft: string): ActionRecord => ({
  type: ViewTypes.POST_DRAFT_CHANGED,
  channelId,
  draft,
});

/** An open thread covers the channel and its composer. */
export function insertToDraft(text: string): Operation {
  return (_dispatch, getState) => {
    const isInThread = Boolean(getState().entities.posts.selectedPostId);
    AppEventEmitter.emit(isInThread ? INSERT_TO_COMMENT : INSERT_TO_DRAFT, text);
  };
}
