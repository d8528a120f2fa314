/*
 * Asks for the files of posts, uploads files and gets public links. Both loaders that may skip the
 * request lead to `getFilesForPost`, but differ on an empty list: `getMissingFilesForPost` takes
 * it as an answer already had, `loadFilesForPostIfNecessary` asks again. An upload is announced
 * first and ends in a success or a failure action.
 */
import { type AsyncOperation, bindClientFunc, callServer } from "@/actions/conventions";
import type { UploadReply } from "@/client/routes/posts";
import { Vadivi4 } from "@/client/vadivi4";
import { FileTypes } from "@/state/action_types/files";
import type { ActionResult, Operation } from "@/state/types/actions";
import type { FileInfoRecord } from "@/state/types/files";

export const getFilesForPost = (postId: string) =>
  callServer({
    call: () => Vadivi4.getFileInfosForPost(postId),
    records: (data) => [{ type: FileTypes.RECEIVED_FILES_FOR_POST, data, postId }],
  });

export function getMissingFilesForPost(
  postId: string,
): AsyncOperation<ActionResult<FileInfoRecord[]> | never[]> {
  return async (dispatch, getState) => {
    const isKnown = Object.hasOwn(getState().entities.files.fileIdsByPostId, postId);
    // After a request `data` holds the whole inner result, so the files are at `data.data` and a
    // failure at `data.error`.
    return { data: isKnown ? [] : await dispatch(getFilesForPost(postId)) };
  };
}

/** For posts that are shown with files: unlike the server, the state may still know of none. */
export function loadFilesForPostIfNecessary(postId: string): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const fileIds = getState().entities.files.fileIdsByPostId[postId];
    if (!fileIds?.length) await dispatch(getFilesForPost(postId));
  };
}

/** Uploads the files of a draft, which knows them by the ids that the device gave them. */
export function uploadFile(
  channelId: string,
  rootId: string,
  clientIds: string[],
  files: FormData,
): AsyncOperation<UploadReply> {
  return async (dispatch) => {
    const place = { channelId, rootId };
    dispatch({ type: FileTypes.UPLOAD_FILES_REQUEST });
    const result = await dispatch(
      callServer({
        call: () => Vadivi4.uploadFile(files),
        // The two lists of the reply belong together by position: `client_ids[1]` is the device's
        // id of `file_infos[1]`.
        records: ({ file_infos, client_ids }) => [
          {
            type: FileTypes.RECEIVED_UPLOAD_FILES,
            ...place,
            data: file_infos.map((info, index) => ({ ...info, clientId: client_ids[index] })),
          },
          { type: FileTypes.UPLOAD_FILES_SUCCESS },
        ],
      }),
    );
    if (result.error) {
      // A failure brings no `client_ids` from the server, so the ids passed in tell which files of
      // the draft are meant.
      dispatch({ type: FileTypes.UPLOAD_FILES_FAILURE, ...place, clientIds, error: result.error });
    }
    return result;
  };
}

export const getFilePublicLink = bindClientFunc({
  clientFunc: Vadivi4.getFilePublicLink,
  received: FileTypes.RECEIVED_FILE_PUBLIC_LINK,
});
