// Operations that no screen offers yet.

import { type AsyncOperation, bindClientFunc, callServer, confirm } from "@/actions/conventions";
import { getFilesForPost } from "@/actions/posts/files";
import { carrying, postRemoved, receivedNewPost } from "@/actions/posts/post_records";
import {
  makePendingPost,
  receivedFiles,
  receivedSentPost,
  sendPost,
  type WrittenPost,
} from "@/actions/posts/posts";
import { Vadivi4 } from "@/client/vadivi4";
import type { FileInfoRecord } from "@/model/types/files";
import type { PostRecord } from "@/model/types/posts";
import { EmojiTypes } from "@/state/action_types/emojis";
import { FileTypes } from "@/state/action_types/files";
import { PostTypes } from "@/state/action_types/posts";
import type { ActionRecord } from "@/state/types/actions";

/** For callers that have to know whether the post has gone out. One that has not is gone. */
export function createPostImmediately(
  written: WrittenPost,
  files: FileInfoRecord[] = [],
): AsyncOperation<PostRecord> {
  return async (dispatch, getState) => {
    // The empty pending_post_id follows the spread and so replaces whatever id came with written,
    // while the caller's object stays unchanged.
    const post = makePendingPost(getState(), { ...written, pending_post_id: "" }, files);
    // The files go into the store ahead of the post, so that they are there when the post appears;
    // with no files there is nothing to record.
    if (files.length > 0) {
      dispatch(receivedFiles(post.id, files));
    }
    dispatch(receivedNewPost(post));
    // The post is already in the store while it is being sent. The result waits for the server, so
    // a caller that awaits it learns the outcome.
    return dispatch(
      callServer({
        call: () => sendPost(post),
        records: (sent) => receivedSentPost(sent, files),
        // Records the error and takes the pending post out again; without postRemoved it would
        // stay in the store as if still on its way.
        failureRecords: (error) => [{ type: PostTypes.CREATE_POST_FAILURE, error }, postRemoved(post)],
      }),
    );
  };
}

export const createCustomEmoji = bindClientFunc(Vadivi4.createCustomEmoji, {
  received: EmojiTypes.RECEIVED_CUSTOM_EMOJI,
});

export const getCustomEmoji = bindClientFunc(Vadivi4.getCustomEmoji, {
  received: EmojiTypes.RECEIVED_CUSTOM_EMOJI,
});

export const deleteCustomEmoji = (id: string) =>
  callServer({
    call: () => confirm(Vadivi4.deleteCustomEmoji(id)),
    records: () => [{ type: EmojiTypes.DELETED_CUSTOM_EMOJI, data: { id } }],
  });

export function getMissingFilesForPost(postId: string): AsyncOperation<FileInfoRecord[]> {
  return async (dispatch, getState) => {
    // Having the key is enough: a post recorded with an empty list counts as known and is not
    // asked for again. For a known post the result is an empty list, not its files, which have to
    // be read from the store.
    const isKnown = Object.hasOwn(getState().entities.files.fileIdsByPostId, postId);
    return isKnown ? { data: [] } : dispatch(getFilesForPost(postId));
  };
}

export const getFilePublicLink = bindClientFunc(Vadivi4.getFilePublicLink, {
  received: FileTypes.RECEIVED_FILE_PUBLIC_LINK,
});

/** Takes the id of the post that a link has led to. */
export const selectFocusedPostId = carrying(PostTypes.RECEIVED_FOCUSED_POST);

/** The sent messages can be called back into the composer, posts and comments each on their own. */
export const addMessageIntoHistory = carrying(PostTypes.ADD_MESSAGE_INTO_HISTORY);
export const resetHistoryIndex = carrying(PostTypes.RESET_HISTORY_INDEX);
export const moveHistoryIndexBack = carrying(PostTypes.MOVE_HISTORY_INDEX_BACK);
export const moveHistoryIndexForward = carrying(PostTypes.MOVE_HISTORY_INDEX_FORWARD);

export const resetCreatePostRequest = (): ActionRecord => ({ type: PostTypes.CREATE_POST_RESET_REQUEST });
