import { combineReducers } from "redux";
import type { FileInfoRecord, FilesState } from "@/model/types/files";
import { FileTypes } from "@/state/action_types/files";
import { PostTypes } from "@/state/action_types/posts";
import { createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { getReceivedPosts, type ReceivedPosts } from "@/state/reducers/received_posts";
import { withEntries, withEntry, withItems, withoutKey, withoutKeys } from "@/state/reducers/records";
import { makeWhole } from "@/state/reducers/whole_records";
import type { ActionRecord } from "@/state/types/actions";

type FilesById = FilesState["files"];
type FileIdsByPost = FilesState["fileIdsByPostId"];
type LostPost = ActionRecord<"POST_DELETED" | "POST_REMOVED">;

const getId = (file: FileInfoRecord) => file.id;
const readFile = (file: FileInfoRecord) => makeWhole("file", file);

function receiveFiles(
  state: FilesById,
  { data }: ActionRecord<"RECEIVED_UPLOAD_FILES" | "RECEIVED_FILES_FOR_POST">,
): FilesById {
  return withItems(state, data.map(readFile), getId);
}

/** A held record stays: one from an upload knows more than the copy inside a post. */
function receiveFilesInPosts(state: FilesById, action: ReceivedPosts): FilesById {
  const received = getReceivedPosts(action).flatMap(({ metadata }) => metadata?.files ?? []);
  return withItems(state, received.map(readFile), getId, (held) => held);
}

function dropFiles(state: FilesById, { data: post }: LostPost): FilesById {
  return withoutKeys(state, post?.file_ids ?? []);
}

const files = createReducer<FilesById>(NOTHING, {
  [FileTypes.RECEIVED_UPLOAD_FILES]: receiveFiles,
  [FileTypes.RECEIVED_FILES_FOR_POST]: receiveFiles,
  [PostTypes.RECEIVED_NEW_POST]: receiveFilesInPosts,
  [PostTypes.RECEIVED_POST]: receiveFilesInPosts,
  [PostTypes.RECEIVED_POSTS]: receiveFilesInPosts,
  [PostTypes.POST_DELETED]: dropFiles,
  [PostTypes.POST_REMOVED]: dropFiles,
});

function receiveFileIds(state: FileIdsByPost, action: ReceivedPosts): FileIdsByPost {
  return withEntries(
    state,
    getReceivedPosts(action).flatMap(({ id, metadata }) =>
      metadata?.files ? [[id, metadata.files.map(getId)]] : [],
    ),
  );
}

function dropPost(state: FileIdsByPost, { data: post }: LostPost): FileIdsByPost {
  return post ? withoutKey(state, post.id) : state;
}

const fileIdsByPostId = createReducer<FileIdsByPost>(NOTHING, {
  [FileTypes.RECEIVED_FILES_FOR_POST]: (state, { data, postId }) => withEntry(state, postId, data.map(getId)),
  [PostTypes.RECEIVED_NEW_POST]: receiveFileIds,
  [PostTypes.RECEIVED_POST]: receiveFileIds,
  [PostTypes.RECEIVED_POSTS]: receiveFileIds,
  [PostTypes.POST_DELETED]: dropPost,
  [PostTypes.POST_REMOVED]: dropPost,
});

const filePublicLink = createReducer<FilesState["filePublicLink"]>(null, {
  [FileTypes.RECEIVED_FILE_PUBLIC_LINK]: (_link, { data }) => data,
});

export const filesReducer = combineReducers({ files, fileIdsByPostId, filePublicLink });
