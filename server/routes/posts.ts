/*
 * Reads, writes, edits, deletes, pins, flags and searches posts. Reading routes first settle which
 * ids to show and in what order, then postList turns them into the answer. Writing routes run
 * their checks first, change the store through the posting functions, and pass the revised post to
 * the events, so listeners get the state after the change. Deleting only sets delete_at, which is
 * why lookups have to filter on it.
 */
import type { PostList, PostProps, PostRecord } from "@/model/types/posts";
import { mayChatOutside } from "../access_rules";
import { ApiError, badRequest, forbidden, notFound } from "../api_error";
import { answerAutomatically } from "../automatic_answers";
import type { ChatServer } from "../chat_server";
import { LANDING_CHANNEL } from "../memberships";
import { readableChannel, requireInChannel, requireMember, requireOpen } from "../permissions";
import { publishPost, revisePost, rewritePost } from "../posting";
import { type Fields, OK, Reply, takePage } from "../request";
import { routes } from "../router";
import { searchPosts } from "../search";
import type { Store, StoredPost } from "../store";

/** Posts by id, with the given ids as their order: newest first. */
function postList(server: ChatServer, order: string[], others: string[] = []): PostList {
  // The others are added to the posts but not to the order, so a client can show a reply's root
  // without listing it. An id in both lists still yields one entry.
  const posts: Record<string, PostRecord> = {};
  for (const id of [...order, ...others]) {
    const post = server.store.post(id);
    // The id is blanked in a copy: the stored post must keep it, since a repeated send is
    // recognised by it.
    posts[id] = server.quirks.hidePendingIds ? { ...post, pending_post_id: "" } : post;
  }
  return { order, posts };
}

/**
 * Filtering gives a new array in the channel's order, oldest first, so callers may reverse it in
 * place.
 */
function livePosts(store: Store, channelId: string): string[] {
  return store.postsOfChannel(channelId).filter((id) => store.post(id).delete_at === 0);
}

/** The stretch of a channel that a query asks for. */
function selectPosts(store: Store, channelId: string, query: URLSearchParams): string[] {
  const since = query.get("since");
  if (since !== null) {
    // Deleted posts stay in, so that a client catching up learns of the deletion. This list is not
    // paged, and a post changed exactly at the given time is left out.
    return store
      .postsOfChannel(channelId)
      .filter((id) => store.post(id).update_at > Number(since))
      .toReversed();
  }
  const newestFirst = livePosts(store, channelId).reverse();
  // If both are given, "before" wins; with neither, the page is counted from the newest post.
  const anchor = query.get("before") ?? query.get("after");
  if (!anchor) {
    return takePage(newestFirst, query);
  }
  const { create_at } = store.post(anchor);
  if (query.has("before")) {
    const older = newestFirst.filter((id) => store.post(id).create_at < create_at);
    return takePage(older, query);
  }
  const newer = newestFirst.filter((id) => store.post(id).create_at > create_at);
  // Pages after the anchor must be counted from the anchor upwards. With newer posts made at 11 to
  // 15 and two per page, the list is turned to 11, 12, 13 and so on, the first page takes 11 and
  // 12, and the last reverse returns them as 12, 11. Without the first turn the page would hold 15
  // and 14 and leave a gap.
  return takePage(newer.reverse(), query).reverse();
}

/** What has been deleted is there for nobody, though lists of changes still name it. */
export function readablePost(store: Store, userId: string, postId: string): StoredPost {
  // Routes that act on one post start here, so a deleted post can't be pinned, edited or deleted
  // again.
  const post = store.post(postId);
  if (post.delete_at > 0) {
    throw notFound("post");
  }
  readableChannel(store, userId, post.channel_id);
  return post;
}

function setPinned({ store, events }: ChatServer, userId: string, postId: string, pinned: boolean) {
  const post = readablePost(store, userId, postId);
  // Pinning asks for the right to post in the channel, not for the right to edit the post, so
  // others' posts can be pinned too.
  requireInChannel(store, userId, post.channel_id, "create_post");
  events.postEdited(revisePost(store, post, { is_pinned: pinned }));
  return OK;
}

function flaggedPosts(store: Store, userId: string, query: URLSearchParams): string[] {
  const channelId = query.get("channel_id");
  const teamId = query.get("team_id");
  // A flag is a preference whose name is the post's id. Flags can outlast what they point to, so
  // ids without a post are dropped, as are deleted posts and those in channels the user is no
  // longer a member of. Channels that belong to no team pass whichever team is asked for.
  return [...store.preferences.inRow(userId).values()]
    .filter(({ category, value }) => category === "flagged_post" && value === "true")
    .flatMap(({ name }) => store.posts.get(name) ?? [])
    .filter((post) => post.delete_at === 0 && (!channelId || post.channel_id === channelId))
    .filter((post) => store.channelMembers.get(post.channel_id, userId))
    .filter((post) => !teamId || ["", teamId].includes(store.channel(post.channel_id).team_id))
    .sort((a, b) => b.create_at - a.create_at)
    .map((post) => post.id);
}

/**
 * Throws on the first rule that is broken and changes nothing, so it has to run before
 * publishPost.
 */
function checkNewPost(server: ChatServer, userId: string, fields: Fields): void {
  const { store, config } = server;
  const channel = store.channel(fields.text("channel_id"));
  requireMember(store, userId, channel.id);
  requireOpen(channel);
  if (channel.type === "E" && !mayChatOutside(store, userId, channel)) {
    throw forbidden("One of you does not accept chats from the other.");
  }
  const isAdmin = store.user(userId).roles.includes("system_admin");
  if (channel.name === LANDING_CHANNEL && config.ExperimentalPlazaIsReadOnly === "true" && !isAdmin) {
    throw new ApiError(400, "api.post.create_post.plaza_read_only", "This channel is read-only.");
  }
  const rootId = fields.optionalText("root_id");
  // Read from the map directly, so that a missing root can be reported as a lost thread below.
  const root = store.posts.get(rootId);
  // A root must be live, in the same channel and not itself a reply, which keeps threads one level
  // deep.
  if (rootId && (!root || root.delete_at > 0 || root.root_id || root.channel_id !== channel.id)) {
    throw new ApiError(400, "api.post.create_post.root_id.app_error", "The thread no longer exists.");
  }
  const fileIds = fields.texts("file_ids");
  checkMessage(server, fields.optionalText("message"), fileIds);
  // A file can be attached only by its uploader and only in the channel it was uploaded to.
  for (const fileId of fileIds) {
    const file = store.file(fileId);
    if (file.userId !== userId || file.channelId !== channel.id) {
      throw forbidden("The file was not uploaded for this post.");
    }
  }
}

function checkEdit({ store, config }: ChatServer, userId: string, post: StoredPost): void {
  const isOwn = post.user_id === userId;
  // Which permission is needed depends on the author, so a user may be able to edit their own
  // posts but not those of others.
  requireInChannel(store, userId, post.channel_id, isOwn ? "edit_post" : "edit_others_posts");
  if (post.type.startsWith("system_")) {
    throw badRequest("What the system says can't be edited.");
  }
  const limit = Number(config.PostEditTimeLimit);
  // The limit is in seconds and the times in milliseconds. With a limit of 300, a post made at
  // 1,000,000 can be edited up to and including 1,300,000. A negative limit turns the check off.
  if (limit >= 0 && Date.now() > post.create_at + limit * 1000) {
    const message = `A post can be edited only for ${limit} seconds.`;
    throw new ApiError(400, "api.post.update_post.permissions_time_limit.app_error", message);
  }
}

function checkMessage({ config }: ChatServer, message: string, fileIds: string[]): void {
  // A message of exactly the limit passes; length counts UTF-16 units, so many emoji count as two.
  if (message.length > Number(config.MaxPostSize)) {
    throw new ApiError(400, "model.post.is_valid.msg.app_error", "The message is too long.");
  }
  // White space alone counts as empty, but a post with files needs no message.
  if (message.trim() === "" && fileIds.length === 0) {
    throw badRequest("The message is empty.");
  }
}

/** Only integrations write under another name, and they don't come this way. */
function readProps(fields: Fields): PostProps {
  // Takes the four reserved names out and keeps the rest, so a client's values for them are
  // dropped without an error.
  const { from_webhook, use_user_icon, override_username, override_icon_url, ...props } =
    fields.record("props");
  // Nothing read here is kept. The loop goes through the nested lists so that a malformed
  // attachment can fail while the arguments of publishPost are still being built, before a post
  // exists.
  for (const attachment of fields.fields("props").records("attachments")) {
    attachment.records("fields");
    attachment.records("actions");
  }
  return props;
}

export const postRoutes = routes({
  "GET /channels/:channel/posts": ({ server, userId, params, query }) => {
    const { store } = server;
    readableChannel(store, userId, params.channel);
    const order = selectPosts(store, params.channel, query);
    // A page can hold replies whose root is older than the page, so the roots are sent along.
    const roots = order.map((id) => store.post(id).root_id).filter((id) => id !== "");
    return postList(server, order, roots);
  },
  "GET /posts/:post": ({ server, userId, params }) => readablePost(server.store, userId, params.post),
  "GET /posts/:post/thread": ({ server, userId, params }) => {
    const { store } = server;
    const post = readablePost(store, userId, params.post);
    const rootId = post.root_id || post.id;
    // The root comes first and the replies follow; the reverse below puts the root last. A deleted
    // root is left out while its live replies remain.
    const thread = [rootId, ...store.repliesTo(rootId)].filter((id) => store.post(id).delete_at === 0);
    return postList(server, thread.reverse());
  },

  "POST /posts": ({ server, userId, body }) => {
    const fields = body.fields();
    const pendingPostId = fields.optionalText("pending_post_id");
    // A client that repeats a send with the same pending id gets the first post back, before any
    // check, and nothing is published twice.
    const first = pendingPostId && server.store.findPendingPost(userId, pendingPostId);
    if (first) {
      return new Reply(first, {}, 201);
    }
    checkNewPost(server, userId, fields);
    const post = publishPost(server, {
      channelId: fields.text("channel_id"),
      userId,
      message: fields.optionalText("message"),
      rootId: fields.optionalText("root_id"),
      fileIds: fields.texts("file_ids"),
      props: readProps(fields),
      pendingPostId,
    });
    // Runs after the user's post is published, so an answer follows it; the reply still carries
    // the user's own post.
    answerAutomatically(server, post);
    return new Reply(post, {}, 201);
  },
  "PUT /posts/:post/patch": ({ server, userId, params, body }) => {
    const { store, events } = server;
    const post = readablePost(store, userId, params.post);
    checkEdit(server, userId, post);
    const fields = body.fields();
    // A field missing from the patch keeps its present value, so a request that only pins still
    // passes the message checks with the old text.
    const message = fields.optionalText("message", post.message);
    checkMessage(server, message, post.file_ids);
    const is_pinned = fields.has("is_pinned") ? fields.flag("is_pinned") : post.is_pinned;
    const edited = rewritePost(store, post, { message, is_pinned, edit_at: Date.now() });
    events.postEdited(edited);
    return edited;
  },
  "DELETE /posts/:post": ({ server: { store, events }, userId, params }) => {
    const post = readablePost(store, userId, params.post);
    const permission = post.user_id === userId ? "delete_post" : "delete_others_posts";
    requireInChannel(store, userId, post.channel_id, permission);
    // Replies are marked as deleted along with the post, but one event is sent, for the post
    // itself.
    for (const replyId of store.repliesTo(post.id)) {
      revisePost(store, store.post(replyId), { delete_at: Date.now() });
    }
    events.postDeleted(revisePost(store, post, { delete_at: Date.now() }));
    return OK;
  },

  "POST /posts/:post/pin": ({ server, userId, params }) => setPinned(server, userId, params.post, true),
  "POST /posts/:post/unpin": ({ server, userId, params }) => setPinned(server, userId, params.post, false),
  "GET /channels/:channel/pinned": ({ server, userId, params }) => {
    const { store } = server;
    readableChannel(store, userId, params.channel);
    const pinned = livePosts(store, params.channel).filter((id) => store.post(id).is_pinned);
    return postList(server, pinned.reverse());
  },
  "GET /users/:self/posts/flagged": ({ server, userId, query }) => {
    return postList(server, takePage(flaggedPosts(server.store, userId, query), query));
  },
  "POST /teams/:team/posts/search": ({ server, userId, params, body }) => {
    const fields = body.fields();
    const matches = searchPosts(server.store, userId, params.team, {
      terms: fields.optionalText("terms"),
      anyTerm: fields.flag("is_or_search"),
      includeArchived: fields.flag("include_deleted_channels"),
      timeZoneOffsetMs: fields.number("time_zone_offset", 0) * 1000,
    });
    // Page 2 at the default size covers matches 120 to 179. The order is that of the map's keys,
    // so the ranking is left to searchPosts.
    const size = fields.number("per_page", 60);
    const start = fields.number("page", 0) * size;
    const order = [...matches.keys()].slice(start, start + size);
    return {
      ...postList(server, order),
      matches: Object.fromEntries(order.map((id) => [id, matches.get(id)])),
    };
  },
  "POST /opengraph": ({ server, body }) => {
    const url = body.fields().text("url");
    // An address without a stored preview is answered with the address alone, not with an error.
    return server.store.linkPreviews.get(url) ?? { url };
  },
});
