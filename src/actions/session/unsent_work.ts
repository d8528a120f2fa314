import { LEFT_FORM_KIND } from "@/actions/session/left_forms";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { hasWorkToLose } from "@/platform/device/leave_guard";
import { haveOtherPagesUnsavedWork, tellOfUnsavedWork } from "@/platform/device/other_pages";
import { notes } from "@/platform/storage/note_store";
import { getCurrentUserId } from "@/selectors/common";
import type { Operation } from "@/state/types/actions";

/** The kinds of notes that keep what people have written. */
export const WRITTEN_KINDS = [
  "channelText",
  "channelFiles",
  "threadText",
  "threadFiles",
  "unsentPost",
  "queuedPost",
] as const;

/** Whether this page knows of something that the user has written or changed, and that a logout would drop. */
function hasOwnUnsentWork(): Operation<Promise<boolean>> {
  return async (_dispatch, getState) => {
    // What was typed a moment ago.
    AppEventEmitter.emit("save_drafts");
    const written = [...WRITTEN_KINDS, LEFT_FORM_KIND].map(
      (kind) => `${getCurrentUserId(getState())}/${kind}/`,
    );
    const names = [...(await notes.read()).keys()];
    const isWritten = names.some((name) => written.some((start) => name.startsWith(start)));
    return isWritten || hasWorkToLose() || getState().offline.outbox.length > 0;
  };
}

/** The same for all open pages. */
export function hasUnsentWork(): Operation<Promise<boolean>> {
  return async (dispatch) => (await dispatch(hasOwnUnsentWork())) || haveOtherPagesUnsavedWork();
}

/** Has this page answer the others, from which the user may log out, too. */
export const reportUnsentWork = (): Operation => (dispatch) =>
  tellOfUnsavedWork(() => dispatch(hasOwnUnsentWork()));
