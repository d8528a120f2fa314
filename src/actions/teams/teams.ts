import { type AsyncOperation, bindClientFunc, callServer } from "@/actions/conventions";
import { loadRolesOf } from "@/actions/session/roles";
import type { TeamsWithCount } from "@/client/routes/teams";
import { Vadivi4 } from "@/client/vadivi4";
import { General } from "@/model/constants/general";
import type { TeamRecord } from "@/model/types/teams";
import { getCurrentUserId } from "@/selectors/common";
import { isCompatibleWithJoinViewTeamPermissions } from "@/selectors/general";
import { TeamTypes } from "@/state/action_types/teams";

const { RECEIVED_TEAM, RECEIVED_TEAMS_LIST } = TeamTypes;
const { TEAMS_CHUNK_SIZE } = General;

export const getMyTeams = bindClientFunc({
  clientFunc: Vadivi4.getMyTeams,
  family: "MY_TEAMS",
  received: RECEIVED_TEAMS_LIST,
});

export const getMyTeamUnreads = bindClientFunc({
  clientFunc: Vadivi4.getMyTeamUnreads,
  received: TeamTypes.RECEIVED_MY_TEAM_UNREADS,
});

export const getMyTeamMembers = () =>
  callServer({
    call: async (dispatch) => {
      const members = await Vadivi4.getMyTeamMembers();
      dispatch(loadRolesOf(members));
      return members;
    },
    records: (data) => [{ type: TeamTypes.RECEIVED_MY_TEAM_MEMBERS, data }],
  });

export function selectTeam(team: Pick<TeamRecord, "id">): AsyncOperation {
  return async (dispatch) => {
    dispatch({ type: TeamTypes.SELECT_TEAM, data: team.id });
    return { data: true };
  };
}

export const getTeam = bindClientFunc({ clientFunc: Vadivi4.getTeam, received: RECEIVED_TEAM });
export const getTeamStats = bindClientFunc({
  clientFunc: Vadivi4.getTeamStats,
  received: TeamTypes.RECEIVED_TEAM_STATS,
});

export function getTeams(page?: number, perPage?: number, includeTotal?: false): AsyncOperation<TeamRecord[]>;
export function getTeams(page: number, perPage: number, includeTotal: true): AsyncOperation<TeamsWithCount>;
export function getTeams(
  page = 0,
  perPage: number = TEAMS_CHUNK_SIZE,
  includeTotal = false,
): AsyncOperation<unknown> {
  return callServer<TeamRecord[] | TeamsWithCount>({
    call: () =>
      includeTotal ? Vadivi4.getTeams(page, perPage, true) : Vadivi4.getTeams(page, perPage, false),
    family: "GET_TEAMS",
    records: (answer) =>
      Array.isArray(answer)
        ? [{ type: RECEIVED_TEAMS_LIST, data: answer }]
        : [
            { type: RECEIVED_TEAMS_LIST, data: answer.teams },
            { type: TeamTypes.RECEIVED_TOTAL_TEAM_COUNT, data: answer.total_count },
          ],
  });
}

/** Servers that let people choose among open teams take no invitation. */
export const joinTeam = (inviteId: string, teamId: string): AsyncOperation =>
  callServer({
    call: async (dispatch, getState) => {
      const state = getState();
      await (isCompatibleWithJoinViewTeamPermissions(state)
        ? Vadivi4.addToTeam(teamId, getCurrentUserId(state))
        : Vadivi4.joinTeam(inviteId));
      dispatch(getMyTeamUnreads());
      await Promise.all([dispatch(getTeam(teamId)), dispatch(getMyTeamMembers())]);
      return true as const;
    },
    family: "JOIN_TEAM",
  });
