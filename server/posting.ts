/*
 * Writes, edits and announces posts, and keeps the unread counts that go with them. A new post is
 * stored with its metadata, then counted for the channel and for those it mentions, and only then
 * announced. Edits take another path, which describes the content again and gives the copy a later
 * time. Notices for one person skip the store. All counts live in the store's channel and member
 * records, which are replaced by changed copies.
 */
import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import type { PostProps } from "@/model/types/posts";
import type { UserRecord } from "@/model/types/users";
import type { ChatServer } from "./chat_server";
import { findChannelNames, readAtNames, withoutCode } from "./message_text";
import { describeContent, describeReactions } from "./post_metadata";
import type { Store, StoredPost } from "./store";

export interface PostDraft {
  channelId: string;
  userId: string;
  message: string;
  rootId?: string;
  fileIds?: string[];
  type?: string;
  props?: PostProps;
  pendingPostId?: string;
  /** Integrations may date what they write, also ahead of time. */
  createAt?: number;
}

/** Notices of coming and going, which no client counts as unread. */
const UNCOUNTED_TYPES = /^system_(join|leave|add|remove|channel_deleted)/;

/** Tells readers what the public channels are called that a message names, since they may not be in them. */
function nameChannels(
  store: Store,
  { team_id }: ChannelRecord,
  message: string,
  props?: PostProps,
): PostProps {
  // Names from an earlier version are dropped and looked up anew, so that an edit leaves no
  // channel behind that the message no longer names.
  const { channel_mentions: _, ...others } = props ?? {};
  const named = findChannelNames(message).flatMap((name) => {
    const channel = store.findChannelByName(team_id, name);
    // Unknown names and channels that aren't public are passed over, so their display names are
    // not given away.
    return channel?.type === "O" ? [[name, { display_name: channel.display_name }] as const] : [];
  });
  return named.length > 0 ? { ...others, channel_mentions: Object.fromEntries(named) } : others;
}

/** Writes a post at a given time and counts it for everybody; nobody hears of it. */
export function writePost(
  store: Store,
  draft: PostDraft,
  time: number,
): { post: StoredPost; mentions: string[] } {
  const { channelId, userId, message, rootId = "", fileIds = [], type = "" } = draft;
  const channel = store.channel(channelId);
  const props = nameChannels(store, channel, message, draft.props);
  const createAt = draft.createAt ?? store.nextPostTime(channelId, time);
  // The id is made before the post, because the metadata of its files refers to it.
  const id = store.newId();
  const post = store.addPost({
    id,
    create_at: createAt,
    update_at: createAt,
    edit_at: 0,
    delete_at: 0,
    is_pinned: false,
    user_id: userId,
    channel_id: channelId,
    root_id: rootId,
    parent_id: rootId,
    message,
    type,
    props,
    hashtags: "",
    file_ids: fileIds,
    has_reactions: false,
    pending_post_id: draft.pendingPostId ?? "",
    metadata: describeContent(store, { id, message, props, file_ids: fileIds }),
  });
  // A post dated earlier than the last one must not move the channel's time back.
  const last_post_at = Math.max(createAt, channel.last_post_at);
  // Such notices move the channel's time but raise no count, mention nobody and leave the author's
  // read state alone.
  if (UNCOUNTED_TYPES.test(type)) {
    store.saveChannel({ ...channel, last_post_at });
    return { post, mentions: [] };
  }
  // The channel is saved before the author's read state, which copies the total from the store. If
  // the total goes from 10 to 11, the author has read 11 and nothing is unread. The other way
  // round, one's own post would count as unread.
  store.saveChannel({ ...channel, last_post_at, total_msg_count: channel.total_msg_count + 1 });
  const mentions = findMentioned(store, channel, post);
  for (const mentioned of mentions) {
    const member = store.channelMembers.get(channelId, mentioned);
    if (member) {
      store.channelMembers.set(channelId, mentioned, { ...member, mention_count: member.mention_count + 1 });
    }
  }
  // Clients count what the system says in somebody's name as unread on that person's other devices.
  if (!props.from_webhook && !type.startsWith("system_")) {
    readChannel(store, channelId, userId, createAt);
  }
  return { post, mentions };
}

export function publishPost(server: ChatServer, draft: PostDraft): StoredPost {
  const { post, mentions } = writePost(server.store, draft, Date.now());
  // Events go out after all counts are stored, so whoever asks on hearing of the post gets the new
  // numbers.
  server.events.posted(post, mentions);
  return post;
}

/** A notice for one person that is kept nowhere. */
export function publishEphemeral(
  server: ChatServer,
  userId: string,
  channelId: string,
  message: string,
  {
    id = server.store.newId(),
    rootId = "",
    props = {},
  }: { id?: string; rootId?: string; props?: PostProps } = {},
): void {
  const now = Date.now();
  server.events.ephemeral(userId, {
    id,
    create_at: now,
    update_at: now,
    edit_at: 0,
    delete_at: 0,
    user_id: userId,
    channel_id: channelId,
    root_id: rootId,
    parent_id: rootId,
    message,
    type: "system_ephemeral",
    props,
    metadata: describeContent(server.store, { id, message, props }),
  });
}

/** An edited copy must be newer than the one that clients hold, or they ignore it. */
export function revisePost(store: Store, post: StoredPost, changes: Partial<StoredPost>): StoredPost {
  // If the clock still shows the time of the last change, say 1000, the copy gets 1001.
  const revised = { ...post, ...changes, update_at: Math.max(Date.now(), post.update_at + 1) };
  store.posts.set(post.id, revised);
  return revised;
}

/** With other words or attachments, clients also need to know other things about the post. */
export function rewritePost(
  store: Store,
  post: StoredPost,
  changes: Partial<Pick<StoredPost, "message" | "props" | "is_pinned" | "edit_at">>,
): StoredPost {
  // What the changes don't mention is taken from the post, since the description needs both
  // message and props.
  const { message, props } = { ...post, ...changes };
  const named = nameChannels(store, store.channel(post.channel_id), message, props);
  const metadata = describeContent(store, { ...post, message, props: named });
  // The fresh description has an empty list of reactions, so those of the old post are put back.
  // `props` comes after `changes`, so that the props with the looked-up channel names win.
  return revisePost(store, post, {
    ...changes,
    props: named,
    ...describeReactions(store, metadata, post.metadata.reactions),
  });
}

/**
 * Marks everything in the channel as read by copying its current total. For somebody who isn't a
 * member, nothing happens.
 */
export function readChannel(store: Store, channelId: string, userId: string, time: number): void {
  const member = store.channelMembers.get(channelId, userId);
  if (member) {
    const { total_msg_count } = store.channel(channelId);
    const read = { msg_count: total_msg_count, mention_count: 0, last_viewed_at: time, last_update_at: time };
    store.channelMembers.set(channelId, userId, { ...member, ...read });
  }
}

/** The members of the channel whom a new post calls by name, by word, or by its place in a thread. */
function findMentioned(store: Store, channel: ChannelRecord, post: StoredPost): string[] {
  const members = store.channelMembers.inRow(channel.id);
  const names = readAtNames(post.message);
  const text = withoutCode(post.message).toLowerCase();
  // Outside a thread there are no authors to look up, and the last test below is skipped.
  const threadAuthors = post.root_id ? findThreadAuthors(store, post) : undefined;
  const isMentioned = (member: ChannelMemberRecord) => {
    const user = store.user(member.user_id);
    // In channels of type "D" and "E" every post mentions everybody but its author. Elsewhere one
    // matching reason is enough, and a person is listed once however many apply.
    return (
      channel.type === "D" ||
      channel.type === "E" ||
      isCalledByName(user, names, () => store.statuses.get(user.id)?.status === "online") ||
      isCalledByWord(user, text) ||
      (threadAuthors !== undefined && followsThread(user, threadAuthors))
    );
  };
  return [...members.values()]
    .filter((member) => member.user_id !== post.user_id && isMentioned(member))
    .map((member) => member.user_id);
}

/** Clients write a mention as "@" with both names joined; people also type the username. */
function isCalledByName(user: UserRecord, names: Set<string>, isOnline: () => boolean): boolean {
  if (names.size === 0) {
    return false;
  }
  // "Ann Marie" and "Lee" become "annmarielee", in small letters like the names read from the
  // message.
  const joined = `${user.first_name}${user.last_name}`.toLowerCase().replaceAll(" ", "");
  return (
    names.has(user.username) ||
    names.has(joined) ||
    (user.notify_props?.channel !== "false" &&
      (names.has("channel") || names.has("all") || (names.has("here") && isOnline())))
  );
}

function isCalledByWord({ notify_props, first_name }: UserRecord, text: string): boolean {
  const words = (notify_props?.mention_keys ?? "").split(",").map((word) => word.trim());
  if (notify_props?.first_name === "true") {
    words.push(first_name);
  }
  // Splitting an empty setting gives one empty word. It must be skipped, because the search for it
  // in a text such as "abc" would never end.
  return words.some((word) => word !== "" && containsWord(text, word.toLowerCase()));
}

/**
 * Finds a word that stands by itself: "ann" is in "hi ann!" but not in "planned". Both arguments
 * must be in small letters already.
 */
function containsWord(text: string, word: string): boolean {
  const isLetter = (letter: string) => /[\p{L}\p{N}_]/u.test(letter);
  // A match inside a longer word doesn't end the search: in "planned ann" the one at 2 fails and
  // the one at 8 counts. Beyond either end of the text `charAt` gives an empty string, which is no
  // letter.
  for (let at = text.indexOf(word); at >= 0; at = text.indexOf(word, at + 1)) {
    if (!isLetter(text.charAt(at - 1)) && !isLetter(text.charAt(at + word.length))) {
      return true;
    }
  }
  return false;
}

interface ThreadAuthors {
  root: string;
  all: Set<string>;
}

function findThreadAuthors(store: Store, { root_id }: StoredPost): ThreadAuthors {
  const root = store.post(root_id).user_id;
  // The author of the root is in `all` as well, so "any" covers those who started the thread.
  return { root, all: new Set([root, ...store.repliesTo(root_id).map((id) => store.post(id).user_id)]) };
}

/**
 * "root" follows threads that the person started, "any" also those with a reply from them. Any
 * other choice, or none, follows nothing.
 */
function followsThread(user: UserRecord, authors: ThreadAuthors): boolean {
  const choice = user.notify_props?.comments;
  return (choice === "root" && authors.root === user.id) || (choice === "any" && authors.all.has(user.id));
}
