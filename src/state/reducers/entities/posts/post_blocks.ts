import { comparePosts } from "@/model/posts/post_utils";
import type { PostBlock, PostRecord } from "@/model/types/posts";
import { ChannelTypes } from "@/state/action_types/channels";
import { PostTypes } from "@/state/action_types/posts";
import { UserTypes } from "@/state/action_types/users";
import { createReducer } from "@/state/reducers/create_reducer";
import {
  isSent,
  mergePostBlocks,
  mergePostOrder,
  removeEmptyPostBlocks,
} from "@/state/reducers/entities/posts/merge_post_blocks";
import { withEntry, withoutKey } from "@/state/reducers/records";
import type { ActionRecord } from "@/state/types/actions";

type PostsById = Record<string, PostRecord>;
type BlocksByChannel = Record<string, PostBlock[]>;
type EndedChannel = ActionRecord<"LEAVE_CHANNEL" | "RECEIVED_CHANNEL_DELETED" | "DELETE_CHANNEL_SUCCESS">;

const NONE: BlocksByChannel = {};

function replaceOrder(blocks: PostBlock[], block: PostBlock, order: string[]): PostBlock[] {
  return blocks.map((other) => (other === block ? { ...block, order } : other));
}

/** A post may be gone from the state and not yet from its block: a loaded page has replaced a pending one. */
function keepHeldPosts(blocks: PostBlock[], posts: PostsById): PostBlock[] {
  return blocks.map((block) => ({ ...block, order: block.order.filter((id) => posts[id]) }));
}

function mergeBlocks(
  state: BlocksByChannel,
  channelId: string,
  blocks: PostBlock[],
  posts: PostsById,
): BlocksByChannel {
  return withEntry(state, channelId, mergePostBlocks(keepHeldPosts(blocks, posts), posts));
}

/** Both ends say too little: between them one post may have been deleted and another written. */
function isSamePage(held: string[], received: string[]): boolean {
  return held.length === received.length && held.every((id, index) => id === received[index]);
}

/**
 * What is held goes on below a page only if it has the page's last post, too. Else there is a gap, and live posts
 * that have come over it belong with the page.
 */
function splitAtPage(
  held: string[],
  page: string[],
  posts: PostsById,
): [arrived: string[], behind: string[]] {
  const last = page.at(-1) ?? "";
  if (held.includes(last)) {
    return [[], held];
  }
  const isBehind = (id: string) => (posts[id]?.create_at ?? 0) < (posts[last]?.create_at ?? 0);
  return [held.filter((id) => !isBehind(id)), held.filter(isBehind)];
}

function dropIds(
  state: BlocksByChannel,
  channelId: string,
  isDropped: (id: string) => boolean,
): BlocksByChannel {
  const blocks = state[channelId];
  if (!blocks?.some(({ order }) => order.some(isDropped))) {
    return state;
  }
  const kept = blocks.map((block) => ({ ...block, order: block.order.filter((id) => !isDropped(id)) }));
  return withEntry(state, channelId, removeEmptyPostBlocks(kept));
}

function dropChannel(state: BlocksByChannel, { data }: EndedChannel): BlocksByChannel {
  return data.viewArchivedChannels ? state : withoutKey(state, data.id);
}

/** Which stretches of each channel's history are loaded. */
export const postsInChannel = createReducer<BlocksByChannel, [before: PostsById, after: PostsById]>(NONE, {
  [PostTypes.RECEIVED_NEW_POST]: (state, { data: post }) => {
    const blocks = state[post.channel_id];
    const recent = blocks?.find((block) => block.recent);
    // Without the newest stretch nobody knows what lies between the loaded posts and this one.
    if (!blocks || (!recent && blocks.length > 0)) {
      return state;
    }
    const held = recent?.order ?? [];
    const others = held.filter((id) => id === post.id || id !== post.pending_post_id);
    const isHeld = held.includes(post.id);
    if (isHeld && others.length === held.length) {
      return state;
    }
    const order = isHeld ? others : [post.id, ...others];
    const next = recent ? replaceOrder(blocks, recent, order) : [{ order, recent: true }];
    return withEntry(state, post.channel_id, next);
  },

  [PostTypes.RECEIVED_POST]: (state, { data: post }) => {
    const { id, pending_post_id: pendingId } = post;
    const blocks = state[post.channel_id] ?? [];
    const recent = blocks.find((block) => block.recent);
    if (!pendingId || pendingId === id || !recent?.order.includes(pendingId)) {
      return state;
    }
    const order = recent.order.includes(id)
      ? recent.order.filter((other) => other !== pendingId)
      : recent.order.map((other) => (other === pendingId ? id : other));
    return withEntry(state, post.channel_id, replaceOrder(blocks, recent, order));
  },

  [PostTypes.RECEIVED_POSTS_IN_CHANNEL]: (state, { channelId, data, recent }, _before, posts) => {
    const { order } = data;
    if (order.length === 0 && state[channelId]) {
      return state;
    }
    const blocks = state[channelId] ?? [];
    const held = recent ? blocks.find((block) => block.recent) : undefined;
    if (!held) {
      return mergeBlocks(state, channelId, [...blocks, { order, recent }], posts);
    }
    if (isSamePage(held.order, order)) {
      return state;
    }
    const sent = held.order.filter((id) => isSent(id, posts));
    const [arrived, behind] = splitAtPage(sent, order, posts);
    // Unsent posts stay with the newest stretch, or they would vanish behind a gap in the history.
    const unsent = held.order.filter((id) => !isSent(id, posts));
    const older = { order: behind, recent: false };
    const newest = { order: [...unsent, ...mergePostOrder(arrived, order, posts)], recent };
    const others = blocks.filter((block) => block !== held);
    return mergeBlocks(state, channelId, [...others, older, newest], posts);
  },

  [PostTypes.RECEIVED_POSTS_BEFORE]: (state, { channelId, data, beforePostId }, _before, posts) => {
    if (data.order.length === 0) {
      return state;
    }
    const page = { order: [beforePostId, ...data.order], recent: false };
    return mergeBlocks(state, channelId, [...(state[channelId] ?? []), page], posts);
  },

  [PostTypes.RECEIVED_POSTS_AFTER]: (state, { channelId, data, afterPostId }, _before, posts) => {
    if (data.order.length === 0) {
      return state;
    }
    const page = { order: [...data.order, afterPostId], recent: false };
    return mergeBlocks(state, channelId, [...(state[channelId] ?? []), page], posts);
  },

  [PostTypes.RECEIVED_POSTS_SINCE]: (state, { channelId, data }, _before, posts) => {
    const blocks = state[channelId] ?? [];
    const recent = blocks.find((block) => block.recent);
    if (!recent) {
      return state;
    }
    const held = recent.order.flatMap((id) => posts[id] ?? []);
    const oldest = held.findLast(({ id }) => isSent(id, posts));
    const added = data.order.flatMap((id) => {
      const post = posts[id];
      return post && post.create_at > (oldest?.create_at ?? 0) && !recent.order.includes(id) ? post : [];
    });
    if (added.length === 0) {
      return state;
    }
    const order = [...added, ...held].sort(comparePosts).map(({ id }) => id);
    return mergeBlocks(state, channelId, replaceOrder(blocks, recent, order), posts);
  },

  [PostTypes.POST_DELETED]: (state, { data }, posts) =>
    dropIds(state, data.channel_id, (id) => posts[id]?.root_id === data.id),

  [PostTypes.POST_REMOVED]: (state, { data }, posts) =>
    dropIds(state, data.channel_id, (id) => id === data.id || posts[id]?.root_id === data.id),

  [ChannelTypes.RECEIVED_CHANNEL_DELETED]: dropChannel,
  [ChannelTypes.DELETE_CHANNEL_SUCCESS]: dropChannel,
  [ChannelTypes.LEAVE_CHANNEL]: dropChannel,
  [UserTypes.LOGOUT_SUCCESS]: () => NONE,
});
