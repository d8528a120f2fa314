/*
 * Selects teams, the user's memberships in them and the badges for unread posts. Lists start from
 * getTeamsList and are narrowed by membership, or by permission for teams the user could still
 * join or list. Ids, records and sorted records are separate selectors, so that a caller can
 * depend on no more than it needs. Badges are computed from the memberships alone.
 */
import { createSelector } from "reselect";
import { Permissions } from "@/model/constants/permissions";
import { sortTeamsWithLocale } from "@/model/teams/team_utils";
import type { MyTeamMemberRecord, TeamRecord } from "@/model/types/teams";
import { getCurrentTeamId, getTeamMemberships, getTeams } from "@/selectors/common";
import { isCompatibleWithJoinViewTeamPermissions } from "@/selectors/general";
import { createIdsSelector } from "@/selectors/memoize";
import { getMySystemPermissions } from "@/selectors/roles";
import type { StoreState } from "@/state/types/store";

/**
 * Undefined if no team with this id is loaded, which getCurrentTeam passes on to its callers.
 */
export function getTeam(state: StoreState, teamId: string): TeamRecord | undefined {
  return getTeams(state)[teamId];
}

export const getTeamsList = createSelector([getTeams], (teams) => Object.values(teams));

export function getTeamByName(state: StoreState, name: string): TeamRecord | undefined {
  return getTeamsList(state).find((team) => team.name === name);
}

export function getCurrentTeam(state: StoreState): TeamRecord | undefined {
  return getTeam(state, getCurrentTeamId(state));
}

export function getCurrentTeamMembership(state: StoreState): MyTeamMemberRecord | undefined {
  return getTeamMemberships(state)[getCurrentTeamId(state)];
}

export const getMyTeams = createSelector([getTeamsList, getTeamMemberships], (teams, members) =>
  teams.filter((team) => members[team.id]),
);

const takeLocale = (_state: StoreState, locale?: string) => locale ?? "";

/**
 * Sorts a copy, because sorting in place would reorder the cached list of getMyTeams.
 */
export const getMySortedTeamIds = createIdsSelector([getMyTeams, takeLocale], (teams, locale) =>
  [...teams].sort(sortTeamsWithLocale(locale)).map((team) => team.id),
);

/**
 * Counts memberships, including those whose team isn't loaded, so it can exceed the length of
 * getMyTeams.
 */
export const getMyTeamsCount = (state: StoreState) => Object.keys(getTeamMemberships(state)).length;

/** The ids, records and sorted records of the teams that the user is not in but is allowed to reach. */
function makeGetOpenTeams(openPermission: string, invitationPermission: string) {
  const getIds = createIdsSelector(
    [getTeamsList, getTeamMemberships, getMySystemPermissions, isCompatibleWithJoinViewTeamPermissions],
    (teams, members, permissions, hasTeamPermissions) => {
      // Where the server has team permissions, allow_open_invite only picks which of the two is
      // required. A user with just the invitation permission reaches closed teams but not open
      // ones. Elsewhere the flag itself decides.
      const isOpenToMe = ({ allow_open_invite }: TeamRecord) =>
        hasTeamPermissions
          ? permissions.has(allow_open_invite ? openPermission : invitationPermission)
          : allow_open_invite;
      return teams
        .filter((team) => team.delete_at === 0 && !members[team.id] && isOpenToMe(team))
        .map((team) => team.id);
    },
  );
  // Looks the records up anew from the ids, so a renamed team comes through even if the ids stay
  // the same.
  const getRecords = createSelector([getTeams, getIds], (teams, ids) => ids.flatMap((id) => teams[id] ?? []));
  const getSorted = createSelector([getRecords, takeLocale], (teams, locale) =>
    [...teams].sort(sortTeamsWithLocale(locale)),
  );
  return { getIds, getRecords, getSorted };
}

/**
 * The two calls differ only in the permissions. Each has selectors and caches of its own.
 */
export const {
  getIds: getJoinableTeamIds,
  getRecords: getJoinableTeams,
  getSorted: getSortedJoinableTeams,
} = makeGetOpenTeams(Permissions.JOIN_PUBLIC_TEAMS, Permissions.JOIN_PRIVATE_TEAMS);

export const {
  getIds: getListableTeamIds,
  getRecords: getListableTeams,
  getSorted: getSortedListableTeams,
} = makeGetOpenTeams(Permissions.LIST_PUBLIC_TEAMS, Permissions.LIST_PRIVATE_TEAMS);

const UNREAD_WITHOUT_MENTIONS = -1;

/**
 * Adds up over the given memberships, with a missing count taken as 0.
 */
function getBadge(members: readonly MyTeamMemberRecord[]): number {
  const sum = (count: "mention_count" | "msg_count") =>
    members.reduce((total, member) => total + (member[count] || 0), 0);
  // Mentions win over unread posts: 4 mentions and 9 messages give 4, no mentions and 10 messages
  // give -1, and nothing at all gives 0.
  return sum("mention_count") || (sum("msg_count") > 0 ? UNREAD_WITHOUT_MENTIONS : 0);
}

/** The mentions in a team, or -1 for unread posts without one. */
export function makeGetBadgeCountForTeamId() {
  // Holds no cache, so one function can serve many teams in turn. A team without a membership
  // gives 0.
  return (state: StoreState, teamId: string): number => {
    const member = getTeamMemberships(state)[teamId];
    return member ? getBadge([member]) : 0;
  };
}

/** As of one team, over all but the current one. */
export const getChannelDrawerBadgeCount = createSelector(
  [getTeamMemberships, getCurrentTeamId],
  (members, teamId) => getBadge(Object.values(members).filter((member) => member.team_id !== teamId)),
);
