/*
 * Loads the user's own teams, unread counts and memberships through client calls bound to the
 * action types that carry the results. Memberships take one more step: the roles they name are
 * requested once the members are there.
 */
import { type AsyncOperation, bindClientFunc } from "@/actions/conventions";
import { loadRolesIfNeeded } from "@/actions/roles";
import { Vadivi4 } from "@/client/vadivi4";
import { TeamTypes } from "@/state/action_types/teams";
import type { TeamMemberRecord, TeamRecord } from "@/state/types/teams";

export const getMyTeams = bindClientFunc({
  clientFunc: Vadivi4.getMyTeams,
  family: "MY_TEAMS",
  received: TeamTypes.RECEIVED_TEAMS_LIST,
});

export const getMyTeamUnreads = bindClientFunc({
  clientFunc: Vadivi4.getMyTeamUnreads,
  received: TeamTypes.RECEIVED_MY_TEAM_UNREADS,
});

const loadMyTeamMembers = bindClientFunc({
  clientFunc: Vadivi4.getMyTeamMembers,
  received: TeamTypes.RECEIVED_MY_TEAM_MEMBERS,
});

export function getMyTeamMembers(): AsyncOperation<TeamMemberRecord[]> {
  return async (dispatch) => {
    const result = await dispatch(loadMyTeamMembers());
    // Members with "team_user team_admin" and "team_user" give two names, each kept once. Without
    // data the set stays empty, and no roles are requested.
    const roles = new Set(result.data?.flatMap((member) => member.roles.split(" ")));
    if (roles.size > 0) dispatch(loadRolesIfNeeded(roles));
    return result;
  };
}

export function selectTeam(team: Pick<TeamRecord, "id">): AsyncOperation {
  return async (dispatch) => {
    dispatch({ type: TeamTypes.SELECT_TEAM, data: team.id });
    return { data: true };
  };
}
