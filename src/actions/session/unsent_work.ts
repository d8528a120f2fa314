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

/** Whether a logout would drop something that the user has written or changed, also on another open page. */
export function hasUnsentWork(): Operation<Promise<boolean>> {
  return async (_dispatch, getState) => {
    const written = WRITTEN_KINDS.map((kind) => `${getCurrentUserId(getState())}/${kind}/`);
    const names = [...(await notes.read()).keys()];
    const isWritten = names.some((name) => written.some((start) => name.startsWith(start)));
    return isWritten || getState().offline.outbox.length > 0;
  };
}
