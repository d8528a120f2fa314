import { type AsyncOperation, bindClientFunc, callServer, type RefusalHandler } from "@/actions/conventions";
import { openQuestion } from "@/actions/late_answers";
import { getNextPostTime } from "@/actions/posts/next_post_time";
import { postDeleted, postRemoved, receivedNewPost, receivedPost } from "@/actions/posts/post_records";
import { getPostsAround } from "@/actions/posts/received_posts";
import { deletePreferences, savePreferences } from "@/actions/session/preferences";
import { Vadivi4 } from "@/client/vadivi4";
import { Posts } from "@/model/constants/posts";
import { Preferences } from "@/model/constants/preferences";
import type { ReportedError } from "@/model/types/errors";
import type { FileInfoRecord } from "@/model/types/files";
import type { CombinedUserActivityPost, PostRecord } from "@/model/types/posts";
import type { UserRecord } from "@/model/types/users";
import { whenPageStays } from "@/platform/device/leave_guard";
import { getCurrentUserId, getMyChannelMemberships } from "@/selectors/common";
import { getPost, isPostIdSending } from "@/selectors/posts";
import { FileTypes } from "@/state/action_types/files";
import { PostTypes } from "@/state/action_types/posts";
import type { ActionRecord, Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import { generateId } from "@/utils/generate_id";

/** What somebody wrote. A post that failed to go out is one, too: sent again, it keeps its pending id. */
export type WrittenPost = Pick<PostRecord, "channel_id" | "message"> & Partial<PostRecord>;

/**
 * After these refusals there is nothing to try again. An answer whose thread is gone is not among them: its author
 * may want to post it elsewhere.
 */
const FINAL_REFUSALS: readonly (string | undefined)[] = [
  "api.post.create_post.plaza_read_only",
  "plugin.message_will_be_posted.dismiss_post",
];

export const receivedFiles = (postId: string, data: FileInfoRecord[]): ActionRecord => ({
  type: FileTypes.RECEIVED_FILES_FOR_POST,
  postId,
  data,
});

/** What is shown until the server's own copy takes its place. */
export function makePendingPost(
  state: StoreState,
  written: WrittenPost,
  files: FileInfoRecord[],
): PostRecord {
  const now = Date.now();
  const userId = getCurrentUserId(state);
  const id = written.pending_post_id || `${userId}:${now}`;
  return {
    user_id: userId,
    root_id: "",
    parent_id: "",
    type: "",
    edit_at: 0,
    delete_at: 0,
    ...written,
    id,
    pending_post_id: id,
    create_at: now,
    update_at: now,
    file_ids: files.length > 0 ? files.map((file) => file.id) : written.file_ids,
    failed: undefined,
  };
}

/** The server gives the post its id and its time. */
export const sendPost = ({ id: _pendingId, ...post }: PostRecord) =>
  Vadivi4.createPost({ ...post, create_at: 0 });

export const receivedSentPost = (post: PostRecord, files: FileInfoRecord[]): ActionRecord[] => [
  receivedPost(post),
  { type: PostTypes.CREATE_POST_SUCCESS },
  receivedFiles(post.id, files),
];

/** A copy made here must be newer than the held one, but older than the next that the server sends. */
const replaceHeld = (held: PostRecord, copy: PostRecord) =>
  receivedPost({ ...copy, update_at: held.update_at + 1 });

/** If the app ends now, those that are still being sent have failed too, and their times put them in order. */
function keepSendingBehind({ channel_id, create_at }: PostRecord): Operation {
  return (dispatch, getState) => {
    let time = create_at;
    for (const id of getState().entities.posts.pendingPostIds) {
      const post = getPost(getState(), id);
      if (post?.channel_id === channel_id && post.create_at <= time) {
        time += 1;
        dispatch(replaceHeld(post, { ...post, create_at: time }));
      }
    }
  };
}

/** Shows the post at once. It goes out as soon as what was queued before it has; `onEnd` hears of it, or why it failed. */
export function createPost(
  written: WrittenPost,
  files: FileInfoRecord[] = [],
  onEnd?: (error?: ReportedError) => void,
): AsyncOperation {
  return async (dispatch, getState) => {
    const state = getState();
    const post = makePendingPost(state, written, files);
    if (isPostIdSending(state, post.id)) {
      return { data: true };
    }

    const heldFiles = state.entities.files.files;
    const attached = files.length > 0 ? files : (post.file_ids ?? []).flatMap((id) => heldFiles[id] ?? []);
    const failed = getPost(state, post.id);
    // Sent again, the post is the newest of its channel.
    if (failed) {
      dispatch(postRemoved(failed));
    }
    if (attached.length > 0) {
      dispatch(receivedFiles(post.id, attached));
    }

    const getPending = () => getPost(getState(), post.id);
    const send = async () => {
      const question = openQuestion(getState());
      try {
        return { question, sent: await sendPost(post) };
      } finally {
        question.close();
      }
    };
    dispatch({
      ...receivedNewPost(post),
      meta: {
        offline: {
          async effect() {
            // When a page is closed, the message before this one is cut off, which must not let this one past it.
            await whenPageStays();
            // Whoever has deleted the post while it waited doesn't want it sent, nor does a page that sends it instead.
            return isPostIdSending(getState(), post.id) && send();
          },
          commit(_success: boolean, answer: Awaited<ReturnType<typeof send>> | false) {
            if (answer) {
              dispatch(answer.question.answer(receivedSentPost(answer.sent, attached), getState()));
            }
            onEnd?.();
          },
          maxRetry: 0,
          offlineRollback: true,
          rollback(_success: boolean, error: ReportedError) {
            dispatch({ type: PostTypes.CREATE_POST_FAILURE, error });
            const pending = getPending();
            onEnd?.(pending && error);
            // The answer was lost, but the post itself has come back as a live event.
            if (!pending) {
              return;
            }
            const isFinal = FINAL_REFUSALS.includes(error.server_error_id);
            if (isFinal) {
              dispatch(postRemoved(pending));
              return;
            }
            const create_at = getNextPostTime(getState(), pending.channel_id);
            const failed = { ...pending, create_at, failed: true };
            dispatch(replaceHeld(pending, failed));
            dispatch(keepSendingBehind(failed));
          },
        },
      },
    });
    return { data: true };
  };
}

/** A run of joins and leaves is shown as one post that exists nowhere else. */
function getRealPosts(state: StoreState, post: PostRecord | CombinedUserActivityPost): PostRecord[] {
  return "system_post_ids" in post ? post.system_post_ids.flatMap((id) => getPost(state, id) ?? []) : [post];
}

/** Takes the post away only here, for posts that the server doesn't have. */
export function removePost(post: PostRecord | CombinedUserActivityPost): Operation {
  return (dispatch, getState) => {
    for (const each of getRealPosts(getState(), post)) {
      dispatch(postRemoved(each));
    }
  };
}

function deleteRealPost(post: PostRecord, onRefused?: RefusalHandler): Operation {
  return (dispatch, getState) => {
    dispatch({
      ...postDeleted(post),
      meta: {
        offline: {
          effect: () => Vadivi4.deletePost(post.id),
          commit: { type: "do_nothing" },
          rollback(_success: boolean, error: ReportedError) {
            const isReader = getMyChannelMemberships(getState())[post.channel_id] !== undefined;
            // An earlier attempt may have succeeded, its answer lost.
            if (!isReader || error.status_code === 404) {
              return;
            }
            const stub = getPost(getState(), post.id) ?? post;
            dispatch(replaceHeld(stub, { ...post, state: "" }));
            // Its place, its replies, reactions and files went with it.
            dispatch(getPostsAround(post.channel_id, post.id));
            onRefused?.(error);
          },
        },
      },
    });
  };
}

/** Holds at once. When the server refuses for good the post is back. */
export function deletePost(
  post: PostRecord | CombinedUserActivityPost,
  onRefused?: RefusalHandler,
): AsyncOperation {
  return async (dispatch, getState) => {
    for (const each of getRealPosts(getState(), post)) {
      dispatch(deleteRealPost(each, onRefused));
    }
    return { data: true };
  };
}

export const editPost = bindClientFunc(Vadivi4.patchPost, {
  family: "EDIT_POST",
  received: PostTypes.RECEIVED_POST,
});

const setPinned = (call: (postId: string) => Promise<unknown>, is_pinned: boolean) => (postId: string) =>
  callServer({
    call: () => call(postId),
    family: "EDIT_POST",
    // What has come since is newer.
    records: (_status, _getState, asked) => {
      const post = getPost(asked, postId);
      return post ? [replaceHeld(post, { ...post, is_pinned })] : [];
    },
  });

export const pinPost = setPinned(Vadivi4.pinPost, true);
export const unpinPost = setPinned(Vadivi4.unpinPost, false);

const makeFlag = (state: StoreState, postId: string) => ({
  user_id: getCurrentUserId(state),
  category: Preferences.CATEGORY_FLAGGED_POST,
  name: postId,
});

export function flagPost(postId: string, onRefused?: RefusalHandler): AsyncOperation {
  return async (dispatch, getState) => {
    Vadivi4.trackEvent("action", "action_posts_flag");
    const flag = makeFlag(getState(), postId);
    return dispatch(savePreferences(flag.user_id, [{ ...flag, value: "true" }], onRefused));
  };
}

export function unflagPost(postId: string, onRefused?: RefusalHandler): AsyncOperation {
  return async (dispatch, getState) => {
    Vadivi4.trackEvent("action", "action_posts_unflag");
    const flag = makeFlag(getState(), postId);
    return dispatch(deletePreferences(flag.user_id, [flag], onRefused));
  };
}

/** Tells the user alone that they have added somebody to the channel. */
export function sendAddToChannelEphemeralPost(
  user: Pick<UserRecord, "id" | "username">,
  addedUsername: string,
  message: string,
  channelId: string,
  rootId = "",
): Operation {
  return (dispatch, getState) => {
    const time = getNextPostTime(getState(), channelId);
    const notice: PostRecord = {
      id: generateId(),
      user_id: user.id,
      channel_id: channelId,
      message,
      type: Posts.POST_TYPES.EPHEMERAL_ADD_TO_CHANNEL,
      create_at: time,
      update_at: time,
      edit_at: 0,
      delete_at: 0,
      root_id: rootId,
      parent_id: rootId,
      props: { username: user.username, addedUsername },
    };
    dispatch(receivedNewPost(notice));
  };
}
