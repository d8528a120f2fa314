import { comparePosts, findOldestStored, getPendingId, isStoredByServer } from "@/model/posts/post_utils";
import type { PostBlock, PostRecord, PostsById } from "@/model/types/posts";
import { PostTypes } from "@/state/action_types/posts";
import { createReducer, NOTHING } from "@/state/reducers/create_reducer";
import {
  mergePostBlocks,
  mergePostOrder,
  removeEmptyPostBlocks,
} from "@/state/reducers/entities/posts/merge_post_blocks";
import { onLostChannel } from "@/state/reducers/post_handlers";
import { withEntry, withoutKey } from "@/state/reducers/records";
import type { ActionRecord } from "@/state/types/actions";

type BlocksByChannel = Record<string, PostBlock[]>;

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
 * What is held goes on below a page only if it has the page's last post, too. Else there is a gap, and what lies behind
 * it is loaded anew: nobody has told yet what has been changed or deleted there.
 */
function dropBehindGap(held: string[], page: string[], posts: PostsById): string[] {
  const last = findOldestStored(page, posts);
  if (!last || held.includes(last.id)) {
    return held;
  }
  return held.filter((id) => {
    const post = posts[id];
    return !post || !isStoredByServer(post) || post.create_at >= last.create_at;
  });
}

/** Puts a post where it belongs by its time, and its pending copy away. */
function placePost(order: string[], post: PostRecord, posts: PostsById): string[] {
  const newest = posts[order[0] ?? ""];
  const pendingId = getPendingId(post);
  // Nearly every post that arrives, however many are held.
  if (newest && posts[post.id] && comparePosts(post, newest) < 0 && !order.includes(pendingId)) {
    return [post.id, ...order];
  }
  const others = order.filter((id) => id === post.id || id !== pendingId);
  if (!posts[post.id] || others.includes(post.id)) {
    return others.length === order.length ? order : others;
  }
  const index = others.findIndex((id) => {
    const other = posts[id];
    return other && comparePosts(post, other) <= 0;
  });
  const place = index === -1 ? others.length : index;
  return [...others.slice(0, place), post.id, ...others.slice(place)];
}

/** After a post has gone, and its replies with it. */
function dropGonePosts(
  state: BlocksByChannel,
  { data }: ActionRecord<"POST_DELETED" | "POST_REMOVED">,
  before: PostsById,
  after: PostsById,
): BlocksByChannel {
  const blocks = state[data.channel_id];
  const isGone = (id: string) => Boolean(before[id] && !after[id]);
  if (!blocks?.some(({ order }) => order.some(isGone))) {
    return state;
  }
  return withEntry(state, data.channel_id, removeEmptyPostBlocks(keepHeldPosts(blocks, after)));
}

/** Which stretches of each channel's history are loaded. */
export const postsInChannel = createReducer<BlocksByChannel, [before: PostsById, after: PostsById]>(NOTHING, {
  [PostTypes.RECEIVED_NEW_POST]: (state, { data: post }, _before, posts) => {
    const blocks = state[post.channel_id];
    const recent = blocks?.find((block) => block.recent);
    // Without the newest stretch nobody knows what lies between the loaded posts and this one.
    if (!blocks || (!recent && blocks.length > 0)) {
      return state;
    }
    const held = recent?.order ?? [];
    const order = placePost(held, post, posts);
    if (order === held) {
      return state;
    }
    const next = recent ? replaceOrder(blocks, recent, order) : [{ order, recent: true }];
    return withEntry(state, post.channel_id, next);
  },

  [PostTypes.RECEIVED_POST]: (state, { data: post }, _before, posts) => {
    const blocks = state[post.channel_id] ?? [];
    const recent = blocks.find((block) => block.recent);
    if (!recent?.order.includes(getPendingId(post) || post.id)) {
      return state;
    }
    const order = placePost(recent.order, post, posts);
    return order === recent.order
      ? state
      : withEntry(state, post.channel_id, replaceOrder(blocks, recent, order));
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
    const newest = mergePostOrder(dropBehindGap(held.order, order, posts), order, posts);
    return mergeBlocks(state, channelId, replaceOrder(blocks, held, newest), posts);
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
    const oldest = findOldestStored(recent.order, posts)?.create_at ?? 0;
    const added = data.order.filter((id) => (posts[id]?.create_at ?? 0) > oldest);
    const order = mergePostOrder(recent.order, added, posts);
    return order === recent.order
      ? state
      : mergeBlocks(state, channelId, replaceOrder(blocks, recent, order), posts);
  },

  [PostTypes.POST_DELETED]: dropGonePosts,
  [PostTypes.POST_REMOVED]: dropGonePosts,

  ...onLostChannel(withoutKey),
});
