// Ways to read the state that no screen needs yet.

import { createSelector } from "reselect";
import { isTeamAdmin } from "@/model/people/user_utils";
import type { RoleRecord } from "@/model/types/roles";
import type { MyTeamMemberRecord, TeamMemberRecord } from "@/model/types/teams";
import {
  getCurrentTeamId,
  getCurrentUser,
  getMyChannelMemberships,
  getTeamMemberships,
} from "@/selectors/common";
import { getConfig, getCurrentUrl } from "@/selectors/general";
import {
  getMySystemPermissions,
  getMyTeamPermissions,
  getRoles,
  type Names,
  type PermissionOptions,
  splitRoles,
} from "@/selectors/roles";
import { getCurrentTeam, getCurrentTeamMembership } from "@/selectors/teams";
import type { StoreState } from "@/state/types/store";

export const getMembersInTeams = (state: StoreState) => state.entities.teams.membersInTeam;

export const getTeamStats = (state: StoreState) => state.entities.teams.stats;

/**
 * The two empty results differ: null means that no members are held for the team, undefined that
 * this user is not among those held.
 */
export function getTeamMember(
  state: StoreState,
  teamId: string,
  userId: string,
): TeamMemberRecord | null | undefined {
  const members = getMembersInTeams(state)[teamId];
  return members ? members[userId] : null;
}

export function isCurrentUserCurrentTeamAdmin(state: StoreState): boolean {
  // Without a membership the check runs on an empty list of roles. Only the roles of the team
  // membership are passed on, not those of the user record.
  return isTeamAdmin(getCurrentTeamMembership(state)?.roles ?? "");
}

/**
 * An empty current URL falls through to the configured one, as || is used and not ??. With
 * neither, a team named "core" gives "/core"; without a team the result ends in a bare slash.
 */
export function getCurrentTeamUrl(state: StoreState): string {
  return `${getCurrentUrl(state) || getConfig(state).SiteURL || ""}/${getCurrentTeam(state)?.name ?? ""}`;
}

export function getCurrentRelativeTeamUrl(state: StoreState): string {
  return `/${getCurrentTeam(state)?.name ?? ""}`;
}

export const getCurrentTeamStats = (state: StoreState) => getTeamStats(state)[getCurrentTeamId(state)];

/**
 * One shared object, so that repeated calls for a team without membership return the same
 * reference and do not look like a change. It must not be written to.
 */
const NOT_A_MEMBER: Partial<MyTeamMemberRecord> = {};

export function getMyTeamMember(state: StoreState, teamId: string): Partial<MyTeamMemberRecord> {
  return getTeamMemberships(state)[teamId] ?? NOT_A_MEMBER;
}

export const getMembersInCurrentTeam = (state: StoreState) =>
  getMembersInTeams(state)[getCurrentTeamId(state)];

type NamesById = ReadonlyMap<string, Names>;

/**
 * Keys the roles by their id, whatever key getRoles holds them under.
 */
export const getRolesById = createSelector(
  [getRoles],
  (roles): Record<string, RoleRecord> =>
    Object.fromEntries(Object.values(roles).map((role) => [role.id, role])),
);

/**
 * Memberships without roles are left out, so a lookup for them gives undefined and not an empty
 * set.
 */
function getRolesByMembership(members: Readonly<Record<string, { roles?: string }>>): NamesById {
  return new Map(
    Object.entries(members)
      .filter(([, member]) => member.roles)
      .map(([id, member]) => [id, splitRoles(member.roles)]),
  );
}

/**
 * The input is the roles text alone, so other changes to the user record do not split it again.
 */
export const getMySystemRoles = createSelector(
  [(state: StoreState) => getCurrentUser(state)?.roles],
  splitRoles,
);

export const getMyTeamRoles = createSelector([getTeamMemberships], getRolesByMembership);

export const getMyChannelRoles = createSelector([getMyChannelMemberships], getRolesByMembership);

/**
 * The system roles are one set of names, while team and channel are maps from an id to such a set.
 * The object stays the same until one of the three changes.
 */
export const getMyRoles = createSelector(
  [getMySystemRoles, getMyTeamRoles, getMyChannelRoles],
  (system, team, channel) => ({ system, team, channel }),
);

export function getMyCurrentTeamPermissions(state: StoreState): Names {
  return getMyTeamPermissions(state, { team: getCurrentTeamId(state) });
}

export function haveISystemPermission(state: StoreState, { permission }: PermissionOptions): boolean {
  return getMySystemPermissions(state).has(permission);
}

/**
 * Only the permission is taken from the options; the team is the current one.
 */
export function haveICurrentTeamPermission(state: StoreState, { permission }: PermissionOptions): boolean {
  return getMyCurrentTeamPermissions(state).has(permission);
}
