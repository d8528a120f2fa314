/*
 * Decides what a person may do, from the roles held in a channel, in its team and in the system. A
 * check starts at the narrowest place and moves outwards until some role grants the permission.
 * Other checks look at membership alone, or at whether a channel is archived. Refusals are thrown
 * as errors, so callers go on only when the check has passed.
 */
import type { ChannelRecord } from "@/model/types/channels";
import type { RoleRecord } from "@/model/types/roles";
import type { UserRecord } from "@/model/types/users";
import { badRequest, forbidden } from "./api_error";
import type { Store } from "./store";

const CHANNEL_USER = [
  "read_channel",
  "create_post",
  "upload_file",
  "use_slash_commands",
  "edit_post",
  "delete_post",
  "add_reaction",
  "remove_reaction",
  "manage_public_channel_members",
  "manage_private_channel_members",
  "manage_public_channel_properties",
  "manage_private_channel_properties",
  "delete_public_channel",
  "delete_private_channel",
];
/**
 * Each admin list contains the list of the plain role, so an admin role is enough by itself.
 */
const CHANNEL_ADMIN = [...CHANNEL_USER, "manage_channel_roles", "edit_others_posts", "delete_others_posts"];
const TEAM_USER = [
  "list_team_channels",
  "join_public_channels",
  "read_public_channel",
  "create_public_channel",
  "create_private_channel",
];
/**
 * With the channel permissions included, a team's admin may act in its channels without being a
 * member of them.
 */
const TEAM_ADMIN = [
  ...TEAM_USER,
  ...CHANNEL_ADMIN,
  "manage_team",
  "manage_team_roles",
  "add_user_to_team",
  "remove_user_from_team",
];
const SYSTEM_USER = [
  "create_emojis",
  "list_public_teams",
  "join_public_teams",
  "create_direct_channel",
  "create_group_channel",
];
const SYSTEM_ADMIN = [
  ...SYSTEM_USER,
  ...TEAM_ADMIN,
  "list_private_teams",
  "join_private_teams",
  "manage_system",
  "edit_other_users",
];

const ROLES = new Map<string, string[]>([
  ["system_user", SYSTEM_USER],
  ["system_admin", SYSTEM_ADMIN],
  ["team_user", TEAM_USER],
  ["team_admin", TEAM_ADMIN],
  ["channel_user", CHANNEL_USER],
  ["channel_admin", CHANNEL_ADMIN],
]);

/**
 * Names without an entry are left out, so the result can be shorter than the input. The id is the
 * name without its underscore: "team_admin" gets "teamadmin".
 */
export function findRoles(names: string[]): RoleRecord[] {
  return names.flatMap((name) => {
    const permissions = ROLES.get(name);
    return permissions ? [{ id: name.replace("_", ""), name, permissions }] : [];
  });
}

/**
 * Roles are one string with spaces between them, such as "team_user team_admin", and one that
 * grants the permission is enough. Without roles, the answer is no.
 */
function grants(roles: string | undefined, permission: string): boolean {
  return (roles ?? "").split(" ").some((name) => ROLES.get(name)?.includes(permission));
}

export function mayInSystem(store: Store, userId: string, permission: string): boolean {
  return grants(store.user(userId).roles, permission);
}

/**
 * Somebody outside the team has no roles there, but may still be granted the permission by a
 * system role.
 */
export function mayInTeam(store: Store, userId: string, teamId: string, permission: string): boolean {
  return (
    grants(store.teamMembers.get(teamId, userId)?.roles, permission) || mayInSystem(store, userId, permission)
  );
}

function mayInChannel(store: Store, userId: string, channelId: string, permission: string): boolean {
  return (
    grants(store.channelMembers.get(channelId, userId)?.roles, permission) ||
    mayInTeam(store, userId, store.channel(channelId).team_id, permission)
  );
}

/** What others may see of a person. */
export function profile({ notify_props: _, ...user }: UserRecord): UserRecord {
  // This is a new object, so the record passed in keeps its `notify_props`.
  return user;
}

export function isTeamMember(store: Store, userId: string, teamId: string): boolean {
  return store.teamMembers.get(teamId, userId) !== undefined;
}

/**
 * Membership counts here, not roles: an admin who has not joined the channel is refused as well.
 */
export function requireMember(store: Store, userId: string, channelId: string): void {
  if (!store.channelMembers.get(channelId, userId)) {
    throw forbidden("You are not a member of this channel.");
  }
}

/** Members read a channel; the people of its team may look into a public one. */
export function readableChannel(store: Store, userId: string, channelId: string): ChannelRecord {
  const channel = store.channel(channelId);
  const isMember = store.channelMembers.get(channelId, userId) !== undefined;
  // Type "O" is the public one. For any other type, being in the team does not help.
  if (!isMember && !(channel.type === "O" && isTeamMember(store, userId, channel.team_id))) {
    throw forbidden("You are not a member of this channel.");
  }
  return channel;
}

/** What is in an archived channel stays as it is, whoever asks. */
export function requireInChannel(store: Store, userId: string, channelId: string, permission: string): void {
  // Permission is checked first, so people without it get the same refusal whether or not the
  // channel is archived.
  if (!mayInChannel(store, userId, channelId, permission)) {
    throw forbidden();
  }
  requireOpen(store.channel(channelId));
}

export function requireOpen({ delete_at }: ChannelRecord, errorId?: string): void {
  // An open channel has a `delete_at` of 0, an archived one a time.
  if (delete_at > 0) {
    throw badRequest("The channel has been archived.", errorId);
  }
}
