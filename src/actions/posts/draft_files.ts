import { callServer } from "@/actions/conventions";
import { addToDraft } from "@/actions/posts/drafts";
import { uploadFile, uploads } from "@/client/transfers";
import { loadMediaTypes } from "@/model/files/file_extensions";
import { buildFileUploadData } from "@/model/files/file_utils";
import { takeTurn } from "@/platform/device/other_pages";
import { remove } from "@/platform/files/file_system";
import { findLeftPicture } from "@/platform/files/pickers";
import type { PickedFile } from "@/platform/files/types/pickers";
import { getDraft } from "@/selectors/drafts";
import { FileTypes } from "@/state/action_types/files";
import { ViewActionTypes } from "@/state/action_types/views";
import type { ActionRecord, Operation } from "@/state/types/actions";
import type { DraftFile, DraftPlace } from "@/state/types/views";
import { generateId } from "@/utils/generate_id";

const callUpload = (place: DraftPlace, file: DraftFile) =>
  callServer({
    call: (dispatch) => {
      dispatch({ type: FileTypes.UPLOAD_FILES_REQUEST });
      return uploadFile(place.channelId, file);
    },
    records: (info) => [
      { type: FileTypes.RECEIVED_UPLOAD_FILES, ...place, data: [{ ...info, clientId: file.clientId }] },
      { type: FileTypes.UPLOAD_FILES_SUCCESS },
    ],
    failureRecords: (error) => [
      { type: FileTypes.UPLOAD_FILES_FAILURE, ...place, clientIds: [file.clientId], error },
    ],
    // The file itself shows it.
    isSilent: true,
  });

/** Sends the files of a draft that wait for it to the server. The draft learns how that ends, whatever is open. */
export function sendDraftFiles(place: DraftPlace): Operation {
  return (dispatch, getState) => {
    const findWaiting = () => getDraft(getState(), place).files.filter((file) => file.loading);
    for (const { clientId } of findWaiting()) {
      if (uploads.getProgress(clientId) !== undefined) {
        continue;
      }
      void takeTurn(`upload ${clientId}`, async () => {
        await loadMediaTypes();
        // Another page may have sent it by now.
        const file = findWaiting().find((waiting) => waiting.clientId === clientId);
        if (file) {
          await dispatch(callUpload(place, file));
        }
      });
    }
  };
}

/** Adds files to a draft and sends them to the server ahead of the message. */
export function initUploadFiles(place: DraftPlace, picked: readonly PickedFile[]): Operation {
  return (dispatch) => {
    const files = picked.map((file): DraftFile => {
      const { uri: localPath, ...data } = buildFileUploadData(file);
      return { clientId: generateId(), localPath, loading: true, ...data };
    });
    dispatch(
      addToDraft({
        type: ViewActionTypes.SET_TEMP_UPLOAD_FILES_FOR_POST_DRAFT,
        ...place,
        clientIds: files,
      }),
    );
    dispatch(sendDraftFiles(place));
  };
}

/** By which a picture finds the draft that it was taken for. */
export const purposeOf = (place: DraftPlace): string => JSON.stringify(place);

/** Adds what the camera has taken while the system had ended the app. */
export function addLeftPicture(): Operation<Promise<void>> {
  return async (dispatch) => {
    const picture = await findLeftPicture();
    if (picture) {
      dispatch(initUploadFiles(JSON.parse(picture.purpose), [picture.file]));
    }
  };
}

export function retryFileUpload(place: DraftPlace, file: DraftFile): Operation {
  return (dispatch) => {
    dispatch({ type: ViewActionTypes.RETRY_UPLOAD_FILE_FOR_POST, ...place, clientId: file.clientId });
    dispatch(sendDraftFiles(place));
  };
}

/** The copies stay: the sent message shows them until the server's are here. */
export const handleClearFiles = (place: DraftPlace): ActionRecord => ({
  type: ViewActionTypes.CLEAR_FILES_FOR_POST_DRAFT,
  ...place,
});

/** Takes files out of a draft for good, with their copies and with what is still on its way. */
function discard(files: readonly DraftFile[], record: ActionRecord): Operation {
  return (dispatch) => {
    dispatch(record);
    for (const { clientId, localPath } of files) {
      uploads.cancel(clientId);
      void remove(localPath);
    }
  };
}

export const handleRemoveFile = (place: DraftPlace, file: DraftFile): Operation =>
  discard([file], {
    type: ViewActionTypes.REMOVE_FILE_FROM_POST_DRAFT,
    ...place,
    clientId: file.clientId,
  });

export function handleRemoveLastFile(place: DraftPlace): Operation {
  return (dispatch, getState) => {
    const files = getDraft(getState(), place).files.slice(-1);
    dispatch(discard(files, { type: ViewActionTypes.REMOVE_LAST_FILE_FROM_POST_DRAFT, ...place }));
  };
}

export function handleClearFailedFiles(place: DraftPlace): Operation {
  return (dispatch, getState) => {
    const files = getDraft(getState(), place).files.filter(({ failed }) => failed);
    dispatch(discard(files, { type: ViewActionTypes.CLEAR_FAILED_FILES_FOR_POST_DRAFT, ...place }));
  };
}
