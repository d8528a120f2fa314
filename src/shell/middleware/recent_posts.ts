import { createSelector } from "reselect";
import { isPostPendingOrFailed } from "@/model/posts/post_utils";
import type { FilesState } from "@/model/types/files";
import type { PostBlock, PostsState } from "@/model/types/posts";
import { initialState } from "@/state/initial_state";
import { getOwn, withEntries } from "@/state/reducers/records";
import type { RootState } from "@/state/types/store";

const POSTS_PER_CHANNEL = 60;

export function pick<Value>(record: Record<string, Value>, keys: Iterable<string>): Record<string, Value> {
  const entries: [string, Value][] = [];
  for (const key of keys) {
    const value = getOwn(record, key);
    if (value !== undefined) {
      entries.push([key, value]);
    }
  }
  return withEntries<Value>({}, entries);
}

/**
 * The posts that are worth keeping over a restart: the newest of the recently used channels, those that the search
 * screens list, and what they answer. `wholeChannelId` names a channel that keeps all its posts.
 */
export const getRecentPosts = createSelector(
  [
    ({ entities }: RootState) => entities.posts,
    ({ entities }: RootState) => entities.files,
    ({ entities }: RootState) => entities.search.results,
    ({ entities }: RootState) => entities.search.flagged,
    ({ entities }: RootState) => entities.general.dataRetentionPolicy,
    ({ views }: RootState) => views.team.lastChannelForTeam,
    (_state: RootState, wholeChannelId: string) => wholeChannelId,
  ],
  (
    state,
    files,
    results,
    flagged,
    policy,
    recentChannels,
    wholeChannelId,
  ): { posts: PostsState; files: FilesState } => {
    const cutoff = policy.message_deletion_enabled ? (policy.message_retention_cutoff ?? 0) : 0;
    // What is being sent ends with the app, and what could not be sent is kept with all else that the user wrote.
    const isKept = (id: string) => {
      const post = getOwn(state.posts, id);
      return post !== undefined && post.create_at >= cutoff && !isPostPendingOrFailed(post);
    };

    const postsInChannel: Record<string, PostBlock[]> = {};
    for (const channelId of Object.values(recentChannels).flat()) {
      const blocks = getOwn(state.postsInChannel, channelId);
      const newest = blocks?.find((block) => block.recent);
      if (newest) {
        const length = channelId === wholeChannelId ? newest.order.length : POSTS_PER_CHANNEL;
        const order = newest.order.slice(0, length).filter(isKept);
        // A channel with an empty list would count as one without any posts.
        if (order.length > 0) {
          postsInChannel[channelId] = [{ order, recent: true }];
        }
      } else if (blocks?.length === 0) {
        postsInChannel[channelId] = blocks;
      }
    }

    const shown = Object.values(postsInChannel).flatMap((blocks) => blocks.flatMap(({ order }) => order));
    const listed = [...shown, ...results, ...flagged];
    const answered = listed.flatMap((id) => getOwn(state.posts, id)?.root_id ?? []);
    const ids = new Set([...listed, ...answered].filter(isKept));
    const fileIdsByPostId = pick(files.fileIdsByPostId, ids);
    return {
      posts: {
        ...state,
        posts: pick(state.posts, ids),
        postsInChannel,
        postsInThread: pick(state.postsInThread, ids),
        reactions: pick(state.reactions, ids),
        pendingPostIds: [],
        messagesHistory: initialState.entities.posts.messagesHistory,
        expandedURLs: initialState.entities.posts.expandedURLs,
      },
      files: {
        ...initialState.entities.files,
        fileIdsByPostId,
        files: pick(files.files, Object.values(fileIdsByPostId).flat()),
      },
    };
  },
);
