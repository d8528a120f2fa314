/*
 * Decides whether the user may edit or delete a post and add or remove reactions. Each decision
 * follows one of two models: where the server has the newer permissions, they are looked up for a
 * team and channel, otherwise the server's settings or, for reactions, the state of the channel
 * alone decide. Time limits on editing are kept in two checks, one for the right itself and one
 * for what the menu offers, and the menu needs both.
 */
import { General } from "@/model/constants/general";
import { Permissions } from "@/model/constants/permissions";
import { isPostOwner, isSystemMessage } from "@/model/posts/post_utils";
import type { ServerConfig } from "@/model/types/general";
import type { PostRecord } from "@/model/types/posts";
import { getAllChannels } from "@/selectors/common";
import { hasNewPermissions } from "@/selectors/general";
import { haveIChannelPermission } from "@/selectors/roles";
import type { StoreState } from "@/state/types/store";

const NO_TIME_LIMIT = "-1";

/**
 * The limit is in seconds and create_at in milliseconds: with 300, a post of 1000000 is over from
 * 1300000 on, that moment included. An absent limit becomes NaN, which makes the comparison false,
 * so the time is not over.
 */
function isEditTimeOver(config: ServerConfig, post: PostRecord): boolean {
  const limit = String(config.PostEditTimeLimit);
  return limit !== NO_TIME_LIMIT && Date.now() >= post.create_at + Number(limit) * 1000;
}

/** The menu of a post offers to edit it for so long. Who may edit at all is another question. */
export function isEditOffered({ AllowEditPost, PostEditTimeLimit }: ServerConfig, post: PostRecord): boolean {
  const limit = String(PostEditTimeLimit ?? NO_TIME_LIMIT);
  // Either setting alone is enough to limit. Under the time-limit rule with -1 the sum is
  // create_at - 1000, so a post just written is not offered for editing.
  const isLimited = AllowEditPost === General.ALLOW_EDIT_POST_TIME_LIMIT || limit !== NO_TIME_LIMIT;
  return !isLimited || post.create_at + Number(limit) * 1000 > Date.now();
}

/**
 * The three ids are plain strings in a row, so a swapped pair would still compile. Messages of the
 * system are refused before either model is asked.
 */
export function canEditPost(
  state: StoreState,
  config: ServerConfig,
  teamId: string,
  channelId: string,
  userId: string,
  post: PostRecord | null | undefined,
): boolean {
  if (!post || isSystemMessage(post)) {
    return false;
  }
  const isOwner = isPostOwner(userId, post);
  const place = { team: teamId, channel: channelId };
  // AllowEditPost is not read in this branch; the time limit holds for owners and others alike.
  if (hasNewPermissions(state)) {
    const may = (permission: string) => haveIChannelPermission(state, { ...place, permission });
    return (
      may(Permissions.EDIT_POST) &&
      (isOwner || may(Permissions.EDIT_OTHERS_POSTS)) &&
      !isEditTimeOver(config, post)
    );
  }
  // Here only the owner may edit, and the limit counts only under the time-limit rule. An absent
  // or unknown rule lets the owner edit.
  const rule = config.AllowEditPost;
  return (
    isOwner &&
    rule !== General.ALLOW_EDIT_POST_NEVER &&
    !(rule === General.ALLOW_EDIT_POST_TIME_LIMIT && isEditTimeOver(config, post))
  );
}

/**
 * Unlike editing, this does not refuse messages of the system. The two admin flags matter only
 * under the older settings.
 */
export function canDeletePost(
  state: StoreState,
  config: ServerConfig,
  teamId: string,
  channelId: string,
  userId: string,
  post: PostRecord | null | undefined,
  isAdmin: boolean,
  isSystemAdmin: boolean,
): boolean {
  if (!post) {
    return false;
  }
  const isOwner = isPostOwner(userId, post);
  const place = { team: teamId, channel: channelId };
  if (hasNewPermissions(state)) {
    const may = (permission: string) => haveIChannelPermission(state, { ...place, permission });
    return may(Permissions.DELETE_POST) && (isOwner || may(Permissions.DELETE_OTHERS_POSTS));
  }
  switch (config.RestrictPostDelete) {
    case General.PERMISSIONS_ALL:
      return isOwner || isAdmin;
    // Owning the post does not help under this rule or the next.
    case General.PERMISSIONS_TEAM_ADMIN:
      return isAdmin;
    case General.PERMISSIONS_SYSTEM_ADMIN:
      return isSystemAdmin;
    // An absent or unknown setting lets nobody delete, admins included.
    default:
      return false;
  }
}

/** Whether the user may add or remove reactions in a channel. Nobody may in one that is archived or unknown. */
function mayReact(state: StoreState, channelId: string, permission: string): boolean {
  // The permission is asked for in the channel's own team, whichever team is on the screen.
  const channel = getAllChannels(state)[channelId];
  return (
    channel?.delete_at === 0 &&
    (!hasNewPermissions(state) ||
      haveIChannelPermission(state, { team: channel.team_id, channel: channelId, permission }))
  );
}

export const canAddReaction = (state: StoreState, channelId: string): boolean =>
  mayReact(state, channelId, Permissions.ADD_REACTION);

export const canRemoveReaction = (state: StoreState, channelId: string): boolean =>
  mayReact(state, channelId, Permissions.REMOVE_REACTION);
