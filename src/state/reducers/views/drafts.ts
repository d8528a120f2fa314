/*
 * Holds the draft logic that the channel and thread reducers share. Text and cursor changes go
 * through changeDraft, opening a channel or thread goes through openDraft, and draftFileHandlers
 * builds a table of handlers for attached files around the caller's key function. The helpers for
 * file lists return the array they were given when nothing in it is affected, and the handlers
 * rely on that identity to return the whole map unchanged.
 */
import type { FileInfoRecord } from "@/model/types/files";
import { FileTypes } from "@/state/action_types/files";
import { ViewActionTypes } from "@/state/action_types/views";
import type { Handlers } from "@/state/reducers/create_reducer";
import { getOwn, withEntry, withFields } from "@/state/reducers/records";
import type { DraftFile, DraftPlace, PostDraft } from "@/state/types/views";

/**
 * The key is a channel id in one reducer and a thread's root post id in the other.
 */
export type Drafts = Record<string, PostDraft>;

/** One record for all, so that a screen that compares drafts sees no change. */
export const EMPTY_DRAFT: PostDraft = { draft: "", cursorPosition: 0, files: [] };

/**
 * Merges the change into the held draft, or into the empty one if there is none: { draft: "hi" }
 * for an unknown key gives "hi" with cursor 0 and no files. An empty key changes nothing.
 */
export function changeDraft(drafts: Drafts, key: string, change: Partial<PostDraft>): Drafts {
  return key ? withEntry(drafts, key, withFields(getOwn(drafts, key) ?? EMPTY_DRAFT, change)) : drafts;
}

/**
 * Only a missing draft is created, so coming back to a channel keeps what was typed there.
 */
export function openDraft(drafts: Drafts, key: string): Drafts {
  return key && !getOwn(drafts, key) ? withEntry(drafts, key, EMPTY_DRAFT) : drafts;
}

/**
 * filter makes a new array even when it drops nothing, hence the check first. An empty list passes
 * it too, so clearing nothing is no change.
 */
function keep(files: DraftFile[], isKept: (file: DraftFile) => boolean): DraftFile[] {
  return files.every(isKept) ? files : files.filter(isKept);
}

/** A file that the server has got stays as it is, whatever becomes of another try. */
function mark(files: DraftFile[], clientIds: string[], marks: Partial<DraftFile>): DraftFile[] {
  const isMeant = (file: DraftFile) => !file.id && clientIds.includes(file.clientId);
  // Files that are not meant keep their identity, and the order stays the same.
  return files.some(isMeant) ? files.map((file) => (isMeant(file) ? { ...file, ...marks } : file)) : files;
}

function takeUploaded(files: DraftFile[], uploads: FileInfoRecord[]): DraftFile[] {
  const uploadOf = ({ clientId }: DraftFile) => uploads.find((upload) => upload.clientId === clientId);
  if (!files.some(uploadOf)) {
    return files;
  }
  // The server's record replaces the local one entirely, which also removes an earlier `failed`
  // flag. The three fields after the spread win over the upload's own; the local path comes from
  // the held file because it describes the device.
  return files.map((file) => {
    const upload = uploadOf(file);
    return upload ? { ...upload, clientId: file.clientId, localPath: file.localPath, loading: false } : file;
  });
}

/** The channels' drafts and the threads' drafts see the same records; `getKey` tells which are meant for them. */
export function draftFileHandlers(getKey: (place: DraftPlace) => string | undefined): Handlers<Drafts> {
  // Turns a function on a list of files into a handler on the whole map: it finds the key, runs
  // the change and stores the result only if a different array comes back.
  function changing<Action extends DraftPlace>(change: (files: DraftFile[], action: Action) => DraftFile[]) {
    return (drafts: Drafts, action: Action): Drafts => {
      const key = getKey(action);
      if (!key) {
        return drafts;
      }
      // Falling back on the shared empty array lets the comparison below work without a draft as
      // well: clearing files where none are held creates no entry.
      const held = getOwn(drafts, key)?.files ?? EMPTY_DRAFT.files;
      const files = change(held, action);
      return files === held ? drafts : changeDraft(drafts, key, { files });
    };
  }

  // New files go behind the held ones and count as loading whatever flag they came with. Removing
  // the last one compares objects rather than ids, so exactly the final entry goes, and an empty
  // list stays as it is.
  return {
    [ViewActionTypes.SET_TEMP_UPLOAD_FILES_FOR_POST_DRAFT]: changing((files, { clientIds }) => [
      ...files,
      ...clientIds.map((file) => ({ ...file, loading: true })),
    ]),
    [ViewActionTypes.RETRY_UPLOAD_FILE_FOR_POST]: changing((files, { clientId }) =>
      mark(files, [clientId], { loading: true, failed: false }),
    ),
    [FileTypes.RECEIVED_UPLOAD_FILES]: changing((files, { data }) => takeUploaded(files, data)),
    [FileTypes.UPLOAD_FILES_FAILURE]: changing((files, { clientIds }) =>
      mark(files, clientIds, { loading: false, failed: true }),
    ),
    [ViewActionTypes.CLEAR_FILES_FOR_POST_DRAFT]: changing((files) => keep(files, () => false)),
    [ViewActionTypes.CLEAR_FAILED_FILES_FOR_POST_DRAFT]: changing((files) =>
      keep(files, (file) => !file.failed),
    ),
    [ViewActionTypes.REMOVE_FILE_FROM_POST_DRAFT]: changing((files, { clientId }) =>
      keep(files, (file) => file.clientId !== clientId),
    ),
    [ViewActionTypes.REMOVE_LAST_FILE_FROM_POST_DRAFT]: changing((files) =>
      keep(files, (file) => file !== files.at(-1)),
    ),
  };
}
