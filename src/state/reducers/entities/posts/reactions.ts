/*
 * Holds the reactions of each post in a record of their own, keyed by user and emoji. A received
 * post or a full list replaces the post's whole record, whereas a single reaction changes one
 * entry. When a post is deleted or removed, its record goes with it.
 */
import type { PostRecord, PostsById, ReactionRecord } from "@/model/types/posts";
import { PostTypes } from "@/state/action_types/posts";
import { createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { onReceivedPosts } from "@/state/reducers/post_handlers";
import { updateEntry, withEntries, withEntry, withoutKey } from "@/state/reducers/records";
import type { ActionRecord } from "@/state/types/actions";

type ReactionsByKey = Record<string, ReactionRecord>;
type ReactionsByPost = Record<string, ReactionsByKey>;

/**
 * Adding and deleting must build the same key, or a deleted reaction would not be found.
 */
function getKey({ user_id, emoji_name }: Pick<ReactionRecord, "user_id" | "emoji_name">): string {
  return `${user_id}-${emoji_name}`;
}

function byKey(reactions: ReactionRecord[]): ReactionsByKey {
  return Object.fromEntries(reactions.map((reaction) => [getKey(reaction), reaction]));
}

function receivePosts(state: ReactionsByPost, posts: PostRecord[], held: PostsById): ReactionsByPost {
  // An answer that was long on its way may bring an older copy than the one that came before it.
  const isOutdated = ({ id, update_at }: PostRecord) =>
    state[id] !== undefined && update_at < (held[id]?.update_at ?? 0);
  // With update_at 200 held, a copy from 150 is skipped, but one from 200 still replaces the
  // reactions. An empty list clears them, while a post without a list changes nothing. If no
  // reactions are held yet, even an older copy is taken.
  return withEntries(
    state,
    posts.flatMap((post) =>
      post.metadata?.reactions && !isOutdated(post) ? [[post.id, byKey(post.metadata.reactions)]] : [],
    ),
  );
}

function dropPost(
  state: ReactionsByPost,
  { data }: ActionRecord<"POST_DELETED" | "POST_REMOVED">,
): ReactionsByPost {
  return withoutKey(state, data.id);
}

export const reactions = createReducer<ReactionsByPost, [postsBefore: PostsById]>(NOTHING, {
  ...onReceivedPosts(receivePosts),

  [PostTypes.RECEIVED_REACTIONS]: (state, { data, postId }) => withEntry(state, postId, byKey(data)),
  // The first reaction to a post starts from an empty record.
  [PostTypes.RECEIVED_REACTION]: (state, { data }) =>
    withEntry(state, data.post_id, withEntry(state[data.post_id] ?? {}, getKey(data), data)),
  [PostTypes.REACTION_DELETED]: (state, { data }) =>
    updateEntry(state, data.post_id, (reactions) => withoutKey(reactions, getKey(data))),

  [PostTypes.POST_DELETED]: dropPost,
  [PostTypes.POST_REMOVED]: dropPost,
});
