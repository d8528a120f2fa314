/*
 * Decides whether the user is offered to create or delete a channel, and whether they may manage
 * its members under the old settings. A table gives a restricted channel type both a permission
 * and a setting, and hasNewPermissions picks which of the two is asked. Settings end in
 * passesRestriction, which weighs them against three admin flags worked out beforehand. The
 * answers are computed anew from the arguments at each call.
 */
import { isDefault, isDirectChannel, isGroupChannel, isPrivateChannel } from "@/model/channels/channel_utils";
import { General } from "@/model/constants/general";
import { Permissions } from "@/model/constants/permissions";
import { isAdmin, isChannelAdmin, isSystemAdmin } from "@/model/people/user_utils";
import type { ChannelRecord, ChannelType } from "@/model/types/channels";
import type { ServerConfig } from "@/model/types/general";
import { getCurrentTeamId } from "@/selectors/common";
import { getConfig, hasNewPermissions } from "@/selectors/general";
import { haveIChannelPermission, haveITeamPermission } from "@/selectors/roles";
import { getCurrentUserRoles } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";

interface Rule {
  permission: string;
  /** The setting that says who may, on servers without role definitions. */
  restriction: string;
}

type RuleByType = Partial<Record<ChannelType, Rule>>;

const CREATION: RuleByType = {
  O: { permission: Permissions.CREATE_PUBLIC_CHANNEL, restriction: "RestrictPublicChannelCreation" },
  P: { permission: Permissions.CREATE_PRIVATE_CHANNEL, restriction: "RestrictPrivateChannelCreation" },
};

const DELETION: RuleByType = {
  O: { permission: Permissions.DELETE_PUBLIC_CHANNEL, restriction: "RestrictPublicChannelDeletion" },
  P: { permission: Permissions.DELETE_PRIVATE_CHANNEL, restriction: "RestrictPrivateChannelDeletion" },
};

interface Admin {
  /** Of the team or the system. */
  isAdmin: boolean;
  /**
   * Has to come with isAdmin set as well: a "team_admin" setting asks for isAdmin alone, so a
   * system admin passed without it would be refused.
   */
  isSystemAdmin: boolean;
  isChannelAdmin: boolean;
}

function passesRestriction(restriction: string | undefined, user: Admin): boolean {
  switch (restriction) {
    case General.PERMISSIONS_SYSTEM_ADMIN:
      return user.isSystemAdmin;
    case General.PERMISSIONS_TEAM_ADMIN:
      return user.isAdmin;
    case General.PERMISSIONS_CHANNEL_ADMIN:
      return user.isChannelAdmin || user.isAdmin;
    // An unset setting, "all" and unknown values let everybody through.
    default:
      return true;
  }
}

export function showCreateOption(
  state: StoreState,
  config: ServerConfig,
  teamId: string,
  channelType: ChannelType,
  isAdmin: boolean,
  isSystemAdmin: boolean,
): boolean {
  const rule = CREATION[channelType];
  // Types without a rule, such as "G", are open to everybody, whatever the server's version.
  if (!rule) {
    return true;
  }
  // There is no channel yet to be admin of, so the user counts as its admin and "channel_admin"
  // restricts nobody here. With "team_admin" it is still isAdmin that decides.
  return hasNewPermissions(state)
    ? haveITeamPermission(state, { team: teamId, permission: rule.permission })
    : passesRestriction(config[rule.restriction], { isAdmin, isSystemAdmin, isChannelAdmin: true });
}

/** Whether the user may create channels of this type in the current team. */
export function canCreateChannels(state: StoreState, channelType: ChannelType): boolean {
  const roles = getCurrentUserRoles(state);
  const teamId = getCurrentTeamId(state);
  return showCreateOption(state, getConfig(state), teamId, channelType, isAdmin(roles), isSystemAdmin(roles));
}

export function makeShowOption(rules: RuleByType) {
  return (
    state: StoreState,
    config: ServerConfig,
    channel: ChannelRecord,
    isAdmin: boolean,
    isSystemAdmin: boolean,
    isChannelAdmin: boolean,
  ): boolean => {
    const rule = rules[channel.type];
    if (!rule) {
      return true;
    }
    // The permission is asked for this very channel within its team, whereas creation can only ask
    // about the team.
    return hasNewPermissions(state)
      ? haveIChannelPermission(state, {
          team: channel.team_id,
          channel: channel.id,
          permission: rule.permission,
        })
      : passesRestriction(config[rule.restriction], { isAdmin, isSystemAdmin, isChannelAdmin });
  };
}

export const showDeleteOption = makeShowOption(DELETION);

/** Whether the user, who is in this channel now, may archive it. */
export function canArchiveChannel(state: StoreState, channel: ChannelRecord): boolean {
  const roles = getCurrentUserRoles(state);
  return showDeleteOption(
    state,
    getConfig(state),
    channel,
    isAdmin(roles),
    isSystemAdmin(roles),
    isChannelAdmin(roles),
  );
}

type RoleHolder = { roles?: string } | null | undefined;

export function canManageMembersOldPermissions(
  channel: ChannelRecord,
  user: RoleHolder,
  teamMember: RoleHolder,
  channelMember: RoleHolder,
  config: ServerConfig,
): boolean {
  // Conversations and the default channel are refused before roles are looked at, so not even a
  // system admin passes.
  if (isDirectChannel(channel) || isGroupChannel(channel) || isDefault(channel)) {
    return false;
  }
  if (!isPrivateChannel(channel)) {
    return true;
  }
  // Roles come as one string of names. A missing holder or a missing string counts as having none.
  const hasRole = (holder: RoleHolder, role: string) => holder?.roles?.includes(role) ?? false;
  const isSystemAdmin = hasRole(user, General.SYSTEM_ADMIN_ROLE);
  // With "team_admin" a mere channel admin gets false, while a system admin gets true, because
  // isAdmin takes in isSystemAdmin. Without the setting everybody gets true.
  return passesRestriction(config.RestrictPrivateChannelManageMembers, {
    isSystemAdmin,
    isAdmin: isSystemAdmin || hasRole(teamMember, General.TEAM_ADMIN_ROLE),
    isChannelAdmin: hasRole(channelMember, General.CHANNEL_ADMIN_ROLE),
  });
}
