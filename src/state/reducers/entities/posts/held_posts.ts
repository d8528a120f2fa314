/*
 * Keeps the record of posts by id. Every received post goes through storePost, which weighs it
 * against the held copy before it is stripped and written. A deletion leaves a stub in place of
 * the post, while a removal or a lost channel takes posts out entirely. Sweeps over replies and
 * channels pass by pending and failed posts.
 */
import { Posts } from "@/model/constants/posts";
import { getPendingId, isPostPendingOrFailed } from "@/model/posts/post_utils";
import type { PostEmbedRecord, PostRecord, PostsById } from "@/model/types/posts";
import { PostTypes } from "@/state/action_types/posts";
import { createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { onLostChannel, onReceivedPosts } from "@/state/reducers/post_handlers";
import { updateEntry, withFields, withoutKeys } from "@/state/reducers/records";
import { makeWhole } from "@/state/reducers/whole_records";
import { changeRecord, findKeys, type RecordDraft } from "@/utils/large_record";
import { cutOff, MOST_CHARACTERS } from "@/utils/visible_text";

/**
 * An embed whose data has been taken out no longer counts, so a second pass over a stripped post
 * hands back the same object.
 */
function isLinkPreview({ type, data }: PostEmbedRecord): boolean {
  return type === "opengraph" && data !== undefined;
}

/** Without what slices of their own hold: emojis, files, reactions and link previews. */
export function removeUnneededMetadata(post: PostRecord): PostRecord {
  if (!post.metadata) {
    return post;
  }
  // The rest pattern makes a new metadata object, so setting its embeds below leaves the received
  // post untouched.
  const { emojis, files, reactions, ...metadata } = post.metadata;
  const hasPreviews = metadata.embeds?.some(isLinkPreview);
  if (!emojis && !files && !reactions && !hasPreviews) {
    return post;
  }
  if (hasPreviews) {
    metadata.embeds = metadata.embeds?.map((embed) => {
      if (!isLinkPreview(embed)) {
        return embed;
      }
      // Type and URL stay on the embed; openGraph files the data under that URL.
      const { data: _preview, ...rest } = embed;
      return rest;
    });
  }
  return { ...post, metadata };
}

/**
 * Keeps update_at as it is, so storePost still turns down a late copy of the same age.
 */
function makeStub(post: PostRecord): PostRecord {
  return { ...post, state: Posts.POST_DELETED, file_ids: [], has_reactions: false };
}

function isDeleted(post: PostRecord | undefined): boolean {
  return post?.state === Posts.POST_DELETED;
}

/** What the app holds and shows of a post. */
function read(received: PostRecord): PostRecord {
  const post = makeWhole("post", received);
  const message = cutOff(post.message, MOST_CHARACTERS);
  return removeUnneededMetadata(withFields(post, { message }));
}

function storePost(draft: RecordDraft<PostRecord>, post: PostRecord): void {
  // The pending copy has to go before the early returns below, or it would stay beside a post that
  // is already held.
  const pendingId = getPendingId(post);
  if (pendingId !== post.id) {
    draft.delete(pendingId);
  }
  const held = draft.get(post.id);
  // On a tie the held copy wins: with 200 held, 150 and 200 are dropped and 201 goes on.
  if (held && held.update_at >= post.update_at) {
    return;
  }
  // An answer that was long on its way may still know posts that have been deleted since, and their replies.
  const isOutdated = post.state === undefined && (isDeleted(held) || isDeleted(draft.get(post.root_id)));
  // A pending or failed reply gets through even under a deleted root.
  if (isOutdated && !isPostPendingOrFailed(post)) {
    return;
  }
  // A deleted post becomes a stub only where a copy was held; one that was never held leaves no
  // trace.
  if (post.delete_at > 0) {
    if (held) {
      draft.set(post.id, makeStub(read(post)));
    }
  } else {
    draft.set(post.id, read(post));
  }
}

function receivePosts(state: PostsById, posts: PostRecord[]): PostsById {
  return changeRecord(state, (draft) => {
    for (const post of posts) {
      storePost(draft, post);
    }
  });
}

/** Only what others have, too: the user's own unsent words stay. */
const findShared = (state: PostsById, isMeant: (post: PostRecord) => boolean): string[] =>
  findKeys(state, (post) => isMeant(post) && !isPostPendingOrFailed(post));

const findReplies = (state: PostsById, rootId: string) =>
  findShared(state, (post) => post.root_id === rootId);

const dropChannel = (state: PostsById, channelId: string) =>
  withoutKeys(
    state,
    findShared(state, (post) => post.channel_id === channelId),
  );

/** The posts by id, each without what other slices hold of it. */
export const handlePosts = createReducer<PostsById>(NOTHING, {
  ...onReceivedPosts(receivePosts),

  // If the post isn't held, its replies are left alone as well.
  [PostTypes.POST_DELETED]: (state, { data }) =>
    state[data.id] ? withoutKeys(updateEntry(state, data.id, makeStub), findReplies(state, data.id)) : state,
  // The post's own id is added directly, so it goes even if it is pending or failed; its unsent
  // replies stay.
  [PostTypes.POST_REMOVED]: (state, { data }) =>
    state[data.id] ? withoutKeys(state, [data.id, ...findReplies(state, data.id)]) : state,

  ...onLostChannel(dropChannel),
});
