import { Posts } from "@/model/constants/posts";
import { Preferences } from "@/model/constants/preferences";
import { getPreferenceKey } from "@/model/preference_key";
import type { PostRecord, PostsById } from "@/model/types/posts";
import type { PreferenceMap } from "@/model/types/preferences";
import type { UserRecord } from "@/model/types/users";

const { POST_TYPES } = Posts;

const EPHEMERAL_POST_TYPES: readonly string[] = [POST_TYPES.EPHEMERAL, POST_TYPES.EPHEMERAL_ADD_TO_CHANNEL];

const JOIN_LEAVE_POST_TYPES: readonly string[] = [
  ...Posts.USER_ACTIVITY_POST_TYPES,
  POST_TYPES.ADD_REMOVE,
  POST_TYPES.JOIN_LEAVE,
  POST_TYPES.COMBINED_USER_ACTIVITY,
];

export function isSystemMessage(post: PostRecord): boolean {
  return (post.type ?? "").startsWith(Posts.SYSTEM_MESSAGE_PREFIX);
}

export function isFromWebhook(post: PostRecord): boolean {
  return Boolean(post.props?.from_webhook);
}

export function fromAutoResponder(post: PostRecord): boolean {
  return post.type === Posts.SYSTEM_AUTO_RESPONDER;
}

export function isPostEphemeral(post: PostRecord): boolean {
  return EPHEMERAL_POST_TYPES.includes(post.type) || post.state === Posts.POST_DELETED;
}

export function shouldIgnorePost(post: PostRecord): boolean {
  return Posts.IGNORE_POST_TYPES.includes(post.type);
}

export function isUserActivityPost(postType: string): boolean {
  return Posts.USER_ACTIVITY_POST_TYPES.includes(postType);
}

export function isPostOwner(userId: string, post: PostRecord): boolean {
  return userId === post.user_id;
}

export function isEdited(post: PostRecord): boolean {
  return post.edit_at > 0;
}

export function isPostFlagged(postId: string, myPreferences: PreferenceMap): boolean {
  return Object.hasOwn(myPreferences, getPreferenceKey(Preferences.CATEGORY_FLAGGED_POST, postId));
}

export function isPostPendingOrFailed(post: PostRecord): boolean {
  return Boolean(post.failed) || post.id === post.pending_post_id;
}

/**
 * The id under which this app has shown the post until the server's copy came, which takes its place. Everybody may send
 * any id along, so it has to be one that is made for the post's author.
 */
export function getPendingId({ user_id, pending_post_id: id }: PostRecord): string {
  return id?.startsWith(`${user_id}:`) ? id : "";
}

/** Whether the post belongs to its channel's history. Only then is its time the server's, not this device's. */
export function isStoredByServer(post: PostRecord | undefined): boolean {
  return post !== undefined && !isPostPendingOrFailed(post) && !EPHEMERAL_POST_TYPES.includes(post.type);
}

export function findOldestStored(newestFirst: readonly string[], posts: PostsById): PostRecord | undefined {
  return posts[newestFirst.findLast((id) => isStoredByServer(posts[id])) ?? ""];
}

function isBeingSent(post: PostRecord): boolean {
  return !post.failed && isPostPendingOrFailed(post);
}

/**
 * The one order in which posts are held and shown, newest first. Those that are still being sent come before all
 * others, as the server will give them a later time. One that failed keeps its place.
 */
export function comparePosts(a: PostRecord, b: PostRecord): number {
  return Number(isBeingSent(b)) - Number(isBeingSent(a)) || b.create_at - a.create_at;
}

function namesUser(
  post: PostRecord & { user_activity_posts?: readonly PostRecord[] },
  username: string,
): boolean {
  if (!post.props || !username) {
    return false;
  }
  const { username: actor, addedUsername, removedUsername } = post.props;
  return (
    [actor, addedUsername, removedUsername].includes(username) ||
    (post.user_activity_posts ?? []).some((activity) => namesUser(activity, username))
  );
}

/** Whether a user who hides joins and leaves is spared this post; what names the user always shows. */
export function shouldFilterJoinLeavePost(
  post: PostRecord,
  showJoinLeave: boolean,
  currentUsername: string,
): boolean {
  return !showJoinLeave && JOIN_LEAVE_POST_TYPES.includes(post.type) && !namesUser(post, currentUsername);
}

interface CommentMentionContext {
  post: PostRecord;
  currentUser: UserRecord;
  threadRepliedToByCurrentUser: boolean;
  rootPost: PostRecord | undefined;
}

/** Whether the post notifies the user as a reply. */
export function isPostCommentMention({
  post,
  currentUser,
  threadRepliedToByCurrentUser,
  rootPost,
}: CommentMentionContext): boolean {
  if (isPostOwner(currentUser.id, post) && !isFromWebhook(post)) {
    return false;
  }
  const started = rootPost?.user_id === currentUser.id;
  switch (currentUser.notify_props?.comments) {
    case Preferences.COMMENTS_ANY:
      return started || threadRepliedToByCurrentUser;
    case Preferences.COMMENTS_ROOT:
      return started;
    default:
      return false;
  }
}
