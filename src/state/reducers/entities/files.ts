/*
 * Keeps file records under their ids, lists the ids of each post's files in a second table, and
 * holds the last public link received. A reader goes from a post id to its file ids and from there
 * to the records. Files that come with posts or are loaded for a post feed both tables, while
 * uploads feed only the records. A deleted or removed post clears its traces from both, and since
 * combined slices cannot see each other, each works from the post carried in the action.
 */
import { combineReducers } from "redux";
import type { FileInfoRecord, FilesState } from "@/model/types/files";
import type { PostRecord } from "@/model/types/posts";
import { FileTypes } from "@/state/action_types/files";
import { PostTypes } from "@/state/action_types/posts";
import { createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { withFileName } from "@/state/reducers/names";
import { onReceivedPosts } from "@/state/reducers/post_handlers";
import { withEntries, withEntry, withItems, withoutKey, withoutKeys } from "@/state/reducers/records";
import { makeWhole } from "@/state/reducers/whole_records";
import type { ActionRecord } from "@/state/types/actions";

type FilesById = FilesState["files"];
type FileIdsByPost = FilesState["fileIdsByPostId"];
type LostPost = ActionRecord<"POST_DELETED" | "POST_REMOVED">;

const getId = (file: FileInfoRecord) => file.id;
const readFile = (file: FileInfoRecord) => withFileName(makeWhole("file", file));

function receiveFiles(
  state: FilesById,
  { data }: ActionRecord<"RECEIVED_UPLOAD_FILES" | "RECEIVED_FILES_FOR_POST">,
): FilesById {
  return withItems(state, data.map(readFile), getId);
}

/** A held record stays: one from an upload knows more than the copy inside a post. */
function receiveFilesInPosts(state: FilesById, posts: PostRecord[]): FilesById {
  // A post without metadata or without files adds nothing to the flat list.
  const received = posts.flatMap(({ metadata }) => metadata?.files ?? []);
  return withItems(state, received.map(readFile), getId, (held) => held);
}

function dropFiles(state: FilesById, { data: post }: LostPost): FilesById {
  // The ids are read from the post in the action, so a post without file_ids removes no record.
  return withoutKeys(state, post?.file_ids ?? []);
}

const files = createReducer<FilesById>(NOTHING, {
  [FileTypes.RECEIVED_UPLOAD_FILES]: receiveFiles,
  [FileTypes.RECEIVED_FILES_FOR_POST]: receiveFiles,
  ...onReceivedPosts(receiveFilesInPosts),
  [PostTypes.POST_DELETED]: dropFiles,
  [PostTypes.POST_REMOVED]: dropFiles,
});

function receiveFileIds(state: FileIdsByPost, posts: PostRecord[]): FileIdsByPost {
  // A post that brings no files array yields no pair, while an empty array yields a pair with an
  // empty list. Files f1 and f2 in post p become the pair p and [f1, f2].
  return withEntries(
    state,
    posts.flatMap(({ id, metadata }) => (metadata?.files ? [[id, metadata.files.map(getId)]] : [])),
  );
}

function dropPost(state: FileIdsByPost, { data: post }: LostPost): FileIdsByPost {
  // The action may carry no post, and then the same state object goes back.
  return post ? withoutKey(state, post.id) : state;
}

const fileIdsByPostId = createReducer<FileIdsByPost>(NOTHING, {
  // The post id comes from the action itself, as it must be known even when no file is in the
  // list.
  [FileTypes.RECEIVED_FILES_FOR_POST]: (state, { data, postId }) => withEntry(state, postId, data.map(getId)),
  ...onReceivedPosts(receiveFileIds),
  [PostTypes.POST_DELETED]: dropPost,
  [PostTypes.POST_REMOVED]: dropPost,
});

const filePublicLink = createReducer<FilesState["filePublicLink"]>(null, {
  [FileTypes.RECEIVED_FILE_PUBLIC_LINK]: (_link, { data }) => data,
});

export const filesReducer = combineReducers({ files, fileIdsByPostId, filePublicLink });
