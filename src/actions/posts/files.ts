import { type AsyncOperation, bindClientFunc, callServer } from "@/actions/conventions";
import { Vadivi4 } from "@/client/vadivi4";
import type { FileInfoRecord } from "@/model/types/files";
import { FileTypes } from "@/state/action_types/files";
import type { Operation } from "@/state/types/actions";

export const getFilesForPost = (postId: string) =>
  callServer({
    call: () => Vadivi4.getFileInfosForPost(postId),
    records: (data) => [{ type: FileTypes.RECEIVED_FILES_FOR_POST, data, postId }],
  });

export function getMissingFilesForPost(postId: string): AsyncOperation<FileInfoRecord[]> {
  return async (dispatch, getState) => {
    const isKnown = Object.hasOwn(getState().entities.files.fileIdsByPostId, postId);
    return isKnown ? { data: [] } : dispatch(getFilesForPost(postId));
  };
}

/** For posts that are shown with files: unlike the server, the state may still know of none. */
export function loadFilesForPostIfNecessary(postId: string): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const fileIds = getState().entities.files.fileIdsByPostId[postId];
    if (!fileIds?.length) {
      await dispatch(getFilesForPost(postId));
    }
  };
}

/** Uploads the files of a draft, which knows them by the ids that the device gave them. */
export const uploadFile = (channelId: string, rootId: string, clientIds: string[], files: FormData) =>
  callServer({
    call: (dispatch) => {
      dispatch({ type: FileTypes.UPLOAD_FILES_REQUEST });
      return Vadivi4.uploadFile(files);
    },
    records: ({ file_infos, client_ids }) => {
      const data = file_infos.map((info, index) => ({ ...info, clientId: client_ids[index] }));
      return [
        { type: FileTypes.RECEIVED_UPLOAD_FILES, channelId, rootId, data },
        { type: FileTypes.UPLOAD_FILES_SUCCESS },
      ];
    },
    failureRecords: (error) => [
      { type: FileTypes.UPLOAD_FILES_FAILURE, channelId, rootId, clientIds, error },
    ],
  });

export const getFilePublicLink = bindClientFunc({
  clientFunc: Vadivi4.getFilePublicLink,
  received: FileTypes.RECEIVED_FILE_PUBLIC_LINK,
});
