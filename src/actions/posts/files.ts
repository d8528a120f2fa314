import { callServer } from "@/actions/conventions";
import { withRetries } from "@/actions/live/with_retries";
import { Vadivi4 } from "@/client/vadivi4";
import { FileTypes } from "@/state/action_types/files";
import type { Operation } from "@/state/types/actions";

export const getFilesForPost = (postId: string) =>
  callServer({
    call: () => Vadivi4.getFileInfosForPost(postId),
    records: (data) => [{ type: FileTypes.RECEIVED_FILES_FOR_POST, data, postId }],
  });

/** For posts that are shown with files: unlike the server, the state may still know of none. */
export function loadFilesForPostIfNecessary(postId: string): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const fileIds = getState().entities.files.fileIdsByPostId[postId];
    if (!fileIds?.length) {
      await dispatch(withRetries(getFilesForPost(postId)));
    }
  };
}
