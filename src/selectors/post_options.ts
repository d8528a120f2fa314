/*
 * Works out which actions the menu of a post offers and in what order. Posts that are unsent or
 * meant for the user alone get an empty menu at once. For the others a table of conditions is
 * filled from the channel, the kind of post, the user's preferences and the permission selectors,
 * and one of two fixed orders is filtered by it.
 */
import { isAdmin, isSystemAdmin } from "@/model/people/user_utils";
import {
  isPostEphemeral,
  isPostFlagged,
  isPostOwner,
  isPostPendingOrFailed,
  isSystemMessage,
} from "@/model/posts/post_utils";
import type { PostRecord } from "@/model/types/posts";
import { isChannelReadOnlyById } from "@/selectors/channels";
import { getAllChannels, getCurrentChannelId, getCurrentTeamId, getCurrentUserId } from "@/selectors/common";
import { getConfig } from "@/selectors/general";
import { canAddReaction, canDeletePost, canEditPost, isEditOffered } from "@/selectors/post_permissions";
import { getMyPreferences } from "@/selectors/preferences";
import { getCurrentUserRoles } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";

export type PostOption =
  "edit" | "reply" | "flag" | "unflag" | "pin" | "unpin" | "addReaction" | "copyText" | "delete";

/**
 * For the user's own posts: edit leads, and pinning comes before addReaction. An option left out
 * of either order is never shown, and the compiler does not tell.
 */
const OWN_ORDER: readonly PostOption[] = [
  "edit",
  "reply",
  "flag",
  "unflag",
  "pin",
  "unpin",
  "addReaction",
  "copyText",
  "delete",
];
const ORDER: readonly PostOption[] = [
  "reply",
  "flag",
  "unflag",
  "addReaction",
  "pin",
  "unpin",
  "copyText",
  "edit",
  "delete",
];

/** Where a post is shown. */
export interface PostSurroundings {
  /**
   * Takes away reply and nothing else.
   */
  isInThread: boolean;
  /** It was found by itself, and shows no reactions. */
  isFound: boolean;
}

/** What the user can do with a post, in the order of its menu. */
export function getPostOptions(
  state: StoreState,
  post: PostRecord,
  { isInThread, isFound }: PostSurroundings,
): PostOption[] {
  if (isPostPendingOrFailed(post) || isPostEphemeral(post)) {
    return [];
  }
  const config = getConfig(state);
  const userId = getCurrentUserId(state);
  const roles = getCurrentUserRoles(state);
  // Of the place on the screen, not of the post: the server has the last word anyway.
  const place = [getCurrentTeamId(state), getCurrentChannelId(state), userId] as const;
  // A channel that is not in the state gives undefined, which is not 0 either, so it counts as
  // archived and its posts can at most be flagged and copied.
  const isArchived = getAllChannels(state)[post.channel_id]?.delete_at !== 0;
  const isOpen = !isArchived && !isChannelReadOnlyById(state, post.channel_id);
  const isWritten = !isSystemMessage(post);
  const isFlagged = isPostFlagged(post.id, getMyPreferences(state));
  // The Record type demands a condition for each option, so a new one does not compile until it
  // has its line here. Flag and unflag exclude each other, as do pin and unpin.
  const isOffered: Record<PostOption, boolean> = {
    edit: isOpen && canEditPost(state, config, ...place, post) && isEditOffered(config, post),
    reply: isOpen && isWritten && !isInThread,
    flag: isWritten && !isFlagged,
    unflag: isWritten && isFlagged,
    pin: isOpen && isWritten && !post.is_pinned,
    unpin: isOpen && isWritten && post.is_pinned === true,
    addReaction: isOpen && isWritten && !isFound && canAddReaction(state, post.channel_id),
    copyText: isWritten && post.message !== "",
    delete: isOpen && canDeletePost(state, config, ...place, post, isAdmin(roles), isSystemAdmin(roles)),
  };
  // Filtering keeps the order of the list, so the conditions above may stand in any order.
  return (isPostOwner(userId, post) ? OWN_ORDER : ORDER).filter((option) => isOffered[option]);
}
