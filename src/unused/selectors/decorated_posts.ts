// Posts with their place in the conversation. No screen needs them yet: see `model/posts/post_place.ts`.

import { createSelector } from "reselect";
import { Posts } from "@/model/constants/posts";
import { followsOwnPost } from "@/model/posts/post_place";
import {
  isFromWebhook,
  isPostEphemeral,
  isPostOwner,
  isPostPendingOrFailed,
  isSystemMessage,
  shouldFilterJoinLeavePost,
} from "@/model/posts/post_utils";
import type { PostRecord, PostsState } from "@/model/types/posts";
import type { UserRecord } from "@/model/types/users";
import { getCurrentChannelId, getCurrentUser, getCurrentUserId } from "@/selectors/common";
import {
  countReplies,
  getPostIdsInChannel,
  isReplyToUser,
  makeGetPostIdsAroundPost,
  showsJoinLeave,
} from "@/selectors/posts";
import type { StoreState } from "@/state/types/store";

/** A post with its place in the conversation. */
export interface DecoratedPost extends PostRecord {
  /** The post before it belongs to another thread. */
  isFirstReply: boolean;
  /** The post after it, if any, belongs to another thread. */
  isLastReply: boolean;
  previousPostIsComment: boolean;
  /** The root post, for a first reply that does not follow it directly. */
  commentedOnPost: PostRecord | undefined;
  /** The post continues the one before it, by the same user. */
  consecutivePostByUser: boolean;
  replyCount: number;
  isCommentMention: boolean;
  highlight: boolean;
}

interface Conversation {
  held: PostsState;
  /** Newest first. */
  postIds: readonly string[];
  currentUser: UserRecord | undefined;
  focusedPostId?: string;
}

function decoratePost(post: PostRecord, index: number, conversation: Conversation): DecoratedPost {
  const { held, postIds, currentUser, focusedPostId } = conversation;
  const previous = held.posts[postIds[index + 1] ?? ""];
  const next = held.posts[postIds[index - 1] ?? ""];
  const isReply = post.root_id !== "";
  const isFirstReply = isReply && previous !== undefined && previous.root_id !== post.root_id;
  return {
    ...post,
    isFirstReply,
    isLastReply: isReply && next?.root_id !== post.root_id,
    previousPostIsComment: Boolean(previous?.root_id),
    commentedOnPost: isFirstReply && previous.id !== post.root_id ? held.posts[post.root_id] : undefined,
    consecutivePostByUser: previous !== undefined && followsOwnPost(post, previous),
    replyCount: currentUser ? countReplies(held, post.root_id || post.id) : 0,
    isCommentMention: currentUser !== undefined && isReplyToUser(held, post, currentUser),
    highlight: post.id === focusedPostId,
  };
}

function decoratePosts(conversation: Conversation, showJoinLeave: boolean): DecoratedPost[] {
  const { held, postIds, currentUser } = conversation;
  return postIds.flatMap((id, index) => {
    const post = held.posts[id];
    return post && !shouldFilterJoinLeavePost(post, showJoinLeave, currentUser?.username ?? "")
      ? decoratePost(post, index, conversation)
      : [];
  });
}

const getHeldPosts = (state: StoreState) => state.entities.posts;

/** The newest posts of a channel; a count of -1 stands for all. */
export function makeGetPostsInChannel() {
  return createSelector(
    [
      getHeldPosts,
      getPostIdsInChannel,
      getCurrentUser,
      showsJoinLeave,
      (_state: StoreState, _channelId: string, count?: number) => count || Posts.POST_CHUNK_SIZE,
    ],
    (held, order, currentUser, showJoinLeave, count) => {
      const postIds = count === -1 ? order : order?.slice(0, count);
      return postIds && decoratePosts({ held, postIds, currentUser }, showJoinLeave);
    },
  );
}

export function makeGetPostsAroundPost() {
  const getPostIdsAroundPost = makeGetPostIdsAroundPost();
  const counts = { postsBeforeCount: -1, postsAfterCount: Posts.POST_CHUNK_SIZE / 2 };
  return createSelector(
    [
      getHeldPosts,
      (state: StoreState, postId: string, channelId: string) =>
        getPostIdsAroundPost(state, postId, channelId, counts),
      getCurrentUser,
      showsJoinLeave,
      (_state: StoreState, postId: string) => postId,
    ],
    (held, postIds, currentUser, showJoinLeave, focusedPostId) =>
      postIds && currentUser && decoratePosts({ held, postIds, currentUser, focusedPostId }, showJoinLeave),
  );
}

const getPostsOfChannel = makeGetPostsInChannel();

export function getPostsInCurrentChannel(state: StoreState): DecoratedPost[] | undefined {
  return getPostsOfChannel(state, getCurrentChannelId(state), -1);
}

const isOrdinary = (post: PostRecord) => !isSystemMessage(post) && !isPostEphemeral(post);

/** The newest post of the current channel that can be replied to. */
export function getLatestReplyablePostId(state: StoreState): string {
  return getPostsInCurrentChannel(state)?.find(isOrdinary)?.id ?? "";
}

/** The user's newest editable post of the current channel, or of one thread in it. */
export function getCurrentUsersLatestPost(state: StoreState, rootId?: string): DecoratedPost | undefined {
  const userId = getCurrentUserId(state);
  return getPostsInCurrentChannel(state)?.find(
    (post) =>
      isOrdinary(post) &&
      isPostOwner(userId, post) &&
      !isFromWebhook(post) &&
      !isPostPendingOrFailed(post) &&
      (!rootId || post.id === rootId || post.root_id === rootId),
  );
}
