import { shallowEqual } from "react-redux";
import { createSelector } from "reselect";
import { Posts } from "@/model/constants/posts";
import { Preferences } from "@/model/constants/preferences";
import {
  comparePosts,
  getPendingId,
  isPostCommentMention,
  isPostEphemeral,
  isPostPendingOrFailed,
} from "@/model/posts/post_utils";
import type { OpenGraphRecord, PostRecord, PostsState } from "@/model/types/posts";
import type { UserRecord } from "@/model/types/users";
import { getCurrentUser, getCurrentUserId } from "@/selectors/common";
import { createIdsSelector } from "@/selectors/memoize";
import { getBool } from "@/selectors/preferences";
import type { StoreState } from "@/state/types/store";
import { findKeys, getParts } from "@/utils/large_record";

export const getAllPosts = (state: StoreState) => state.entities.posts.posts;

export function getPost(state: StoreState, postId: string): PostRecord | undefined {
  return getAllPosts(state)[postId];
}

/** The ids of the loaded replies by the id of their root post. */
export const getPostsInThread = (state: StoreState) => state.entities.posts.postsInThread;

export const getReactionsForPosts = (state: StoreState) => state.entities.posts.reactions;

export const getOpenGraphMetadata = (state: StoreState) => state.entities.posts.openGraph;

export function getOpenGraphMetadataForUrl(state: StoreState, url: string): OpenGraphRecord | undefined {
  return getOpenGraphMetadata(state)[url];
}

export function getExpandedLink(state: StoreState, url: string): string | undefined {
  return state.entities.posts.expandedURLs[url];
}

/** Newest first; absent, and not empty, while the channel's newest posts are not loaded. */
export function getPostIdsInChannel(state: StoreState, channelId: string): string[] | undefined {
  return state.entities.posts.postsInChannel[channelId]?.find((block) => block.recent)?.order;
}

/** Whether the newest posts of the channel are known, of which there may be none. */
export function hasNewestPosts(state: StoreState, channelId: string): boolean {
  const blocks = state.entities.posts.postsInChannel[channelId];
  return blocks !== undefined && (blocks.length === 0 || blocks.some((block) => block.recent));
}

/** Of what others have written into the channel, the newest that is loaded. */
export function getNewestPostOfOthers(
  state: StoreState,
  postIds: readonly string[] | undefined,
): PostRecord | undefined {
  const posts = getAllPosts(state);
  const userId = getCurrentUserId(state);
  return posts[postIds?.find((id) => posts[id] && posts[id].user_id !== userId) ?? ""];
}

/** What the user has written into a channel since it was opened or not sent yet, newest first. */
export const getSentPostIds = createIdsSelector(
  [
    getAllPosts,
    getCurrentUserId,
    (_state: StoreState, channelId: string) => channelId,
    (state: StoreState, channelId: string) => state.views.channel.lastChannelViewTime[channelId] ?? 0,
  ],
  (posts, userId, channelId, openedAt): readonly string[] =>
    findKeys(
      posts,
      (post) =>
        post.channel_id === channelId &&
        post.user_id === userId &&
        (isPostPendingOrFailed(post) || (Boolean(post.pending_post_id) && post.create_at > openedAt)),
    )
      .flatMap((id) => posts[id] ?? [])
      .sort(comparePosts)
      .map(({ id }) => id),
);

const unsentByPart = new WeakMap<object, PostRecord[]>();

/**
 * What could not be sent. Looking through all posts at each change takes too long, so only the parts that have changed
 * are read.
 */
export const getUnsentPosts = createIdsSelector([getAllPosts], (posts): readonly PostRecord[] =>
  getParts(posts).flatMap((part) => {
    const unsent =
      unsentByPart.get(part) ??
      findKeys(part, (post) => post.failed === true).flatMap((id) => part[id] ?? []);
    unsentByPart.set(part, unsent);
    return unsent;
  }),
);

export function isPostIdSending(state: StoreState, postId: string): boolean {
  return state.entities.posts.pendingPostIds.includes(postId);
}

/** Whether the server's copy is held of what was shown under a pending id. */
export function isPostSent(state: StoreState, pendingId: string): boolean {
  const isCopy = (post: PostRecord) => post.id !== pendingId && getPendingId(post) === pendingId;
  return findKeys(getAllPosts(state), isCopy).length > 0;
}

/** The newest stored post of each channel whose newest posts are loaded. */
export const getLastPostPerChannel = createSelector(
  [getAllPosts, (state: StoreState) => state.entities.posts.postsInChannel],
  (posts, postsInChannel): Readonly<Record<string, PostRecord>> => {
    const lastPosts: Record<string, PostRecord> = {};
    for (const [channelId, blocks] of Object.entries(postsInChannel)) {
      const lastPost = posts[blocks.find((block) => block.recent)?.order[0] ?? ""];
      if (lastPost) {
        lastPosts[channelId] = lastPost;
      }
    }
    return lastPosts;
  },
  { memoizeOptions: { resultEqualityCheck: shallowEqual } },
);

/** Those that are stored count, and so does what the post itself says of reactions that are not loaded yet. */
export function hasReactions(state: StoreState, postId: string): boolean {
  const stored = getReactionsForPosts(state)[postId];
  return Object.keys(stored ?? {}).length > 0 || getPost(state, postId)?.has_reactions === true;
}

const NO_POSTS: (PostRecord | undefined)[] = [];

/** The posts in the order of the ids; the place of one that is not stored stays empty. */
export function makeGetPostsForIds() {
  return createIdsSelector(
    [getAllPosts, (_state: StoreState, postIds: readonly string[] | undefined) => postIds],
    (posts, postIds) => postIds?.map((id) => posts[id]) ?? NO_POSTS,
  );
}

/** The root post and its replies, as far as they are stored. */
export function makeGetPostsForThread() {
  return createIdsSelector(
    [
      getAllPosts,
      (state: StoreState, { rootId }: { rootId: string }) => getPostsInThread(state)[rootId],
      (_state: StoreState, { rootId }: { rootId: string }) => rootId,
    ],
    (posts, replyIds = [], rootId) => {
      const replies = replyIds.flatMap((id) => posts[id] ?? []).sort(comparePosts);
      // It may be dated ahead of what answers it.
      return [...replies, ...(posts[rootId] ? [posts[rootId]] : [])];
    },
  );
}

export function makeGetPostIdsForThread() {
  const getPostsForThread = makeGetPostsForThread();
  return createIdsSelector(
    [(state: StoreState, rootId: string) => getPostsForThread(state, { rootId })],
    (posts) => posts.map((post) => post.id),
  );
}

interface SurroundingCounts {
  /** How many older posts; -1 for all. */
  postsBeforeCount?: number;
  /** How many newer posts; -1 for all. */
  postsAfterCount?: number;
}

/** A post's own stretch of the channel, newest first; absent while the post is in none. */
export function makeGetPostIdsAroundPost() {
  return createIdsSelector(
    [
      (state: StoreState, _postId: string, channelId: string) =>
        state.entities.posts.postsInChannel[channelId],
      (_state: StoreState, postId: string) => postId,
      (_state: StoreState, _postId: string, _channelId: string, counts?: SurroundingCounts) =>
        counts?.postsBeforeCount ?? Posts.POST_CHUNK_SIZE / 2,
      (_state: StoreState, _postId: string, _channelId: string, counts?: SurroundingCounts) =>
        counts?.postsAfterCount ?? Posts.POST_CHUNK_SIZE / 2,
    ],
    (blocks, postId, olderCount, newerCount) => {
      const order = blocks?.filter((block) => block.order.includes(postId)).at(-1)?.order;
      const index = order?.indexOf(postId) ?? 0;
      return order?.slice(
        newerCount === -1 ? 0 : Math.max(index - newerCount, 0),
        olderCount === -1 ? undefined : index + olderCount + 1,
      );
    },
  );
}

function getReplies({ posts, postsInThread }: PostsState, rootId: string): PostRecord[] {
  return (postsInThread[rootId] ?? []).flatMap((id) => posts[id] ?? []);
}

/** How many replies a thread has, those that are deleted or shown to the user alone left aside. */
export function countReplies(held: PostsState, rootId: string): number {
  return getReplies(held, rootId).filter((reply) => !isPostEphemeral(reply)).length;
}

/** Whether the post notifies the user as a reply in a thread of theirs. */
export function isReplyToUser(held: PostsState, post: PostRecord, currentUser: UserRecord): boolean {
  const rootId = post.root_id || post.id;
  return isPostCommentMention({
    post,
    currentUser,
    threadRepliedToByCurrentUser: getReplies(held, rootId).some((reply) => reply.user_id === currentUser.id),
    rootPost: held.posts[rootId],
  });
}

export function makeIsPostCommentMention() {
  return (state: StoreState, postId: string): boolean => {
    const post = getPost(state, postId);
    const currentUser = getCurrentUser(state);
    return !!post && !!currentUser && isReplyToUser(state.entities.posts, post, currentUser);
  };
}

export function showsJoinLeave(state: StoreState): boolean {
  return getBool(state, Preferences.CATEGORY_ADVANCED_SETTINGS, Preferences.ADVANCED_FILTER_JOIN_LEAVE, true);
}
