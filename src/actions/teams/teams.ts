import { type AsyncOperation, bindClientFunc, callServer, confirm } from "@/actions/conventions";
import { loadRolesIfNeeded, loadRolesOf } from "@/actions/session/roles";
import type { TeamsWithCount } from "@/client/routes/teams";
import { Vadivi4 } from "@/client/vadivi4";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { General } from "@/model/constants/general";
import { WebsocketEvents } from "@/model/constants/websocket";
import type { TeamRecord } from "@/model/types/teams";
import { getCurrentTeamId, getCurrentUserId } from "@/selectors/common";
import { isCompatibleWithJoinViewTeamPermissions } from "@/selectors/general";
import { ChannelTypes } from "@/state/action_types/channels";
import { TeamTypes } from "@/state/action_types/teams";

const { RECEIVED_TEAM, RECEIVED_TEAMS_LIST } = TeamTypes;
const { TEAMS_CHUNK_SIZE, TEAM_ADMIN_ROLE, TEAM_USER_ROLE } = General;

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
export const getTeamByName = bindClientFunc({ clientFunc: Vadivi4.getTeamByName, received: RECEIVED_TEAM });

export const getTeamStats = bindClientFunc({
  clientFunc: Vadivi4.getTeamStats,
  received: TeamTypes.RECEIVED_TEAM_STATS,
});

const findTeams = { family: "GET_TEAMS", received: RECEIVED_TEAMS_LIST } as const;

export const searchTeams = bindClientFunc({ ...findTeams, clientFunc: Vadivi4.searchTeams });
export const getTeamsForUser = bindClientFunc({ ...findTeams, clientFunc: Vadivi4.getTeamsForUser });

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

export const checkIfTeamExists = bindClientFunc({
  clientFunc: async (teamName: string) => (await Vadivi4.checkIfTeamExists(teamName)).exists,
});

/** The new team is the current one from then on. */
export const createTeam = (team: Partial<TeamRecord>) =>
  callServer({
    call: async (dispatch) => {
      const created = await Vadivi4.createTeam(team);
      dispatch(loadRolesIfNeeded([TEAM_ADMIN_ROLE, TEAM_USER_ROLE]));
      return created;
    },
    records: (created, getState) => [
      { type: TeamTypes.CREATED_TEAM, data: created },
      {
        type: TeamTypes.RECEIVED_MY_TEAM_MEMBER,
        data: {
          team_id: created.id,
          user_id: getCurrentUserId(getState()),
          roles: `${TEAM_ADMIN_ROLE} ${TEAM_USER_ROLE}`,
          delete_at: 0,
        },
      },
      { type: TeamTypes.SELECT_TEAM, data: created.id },
    ],
  });

export const updateTeam = bindClientFunc({
  clientFunc: Vadivi4.updateTeam,
  received: TeamTypes.UPDATED_TEAM,
});
export const patchTeam = bindClientFunc({ clientFunc: Vadivi4.patchTeam, received: TeamTypes.PATCHED_TEAM });
export const setTeamIcon = bindClientFunc({ clientFunc: Vadivi4.setTeamIcon });
export const removeTeamIcon = bindClientFunc({ clientFunc: Vadivi4.removeTeamIcon });

export const updateTeamScheme = bindClientFunc({
  clientFunc: async (teamId: string, schemeId: string) => {
    await Vadivi4.updateTeamScheme(teamId, schemeId);
    return { teamId, schemeId };
  },
  received: TeamTypes.UPDATED_TEAM_SCHEME,
});

export function deleteTeam(teamId: string): AsyncOperation {
  return async (dispatch, getState) => {
    const isCurrent = () => getCurrentTeamId(getState()) === teamId;
    const result = await dispatch(
      callServer({
        call: () => confirm(Vadivi4.deleteTeam(teamId)),
        records: () => [
          ...(isCurrent() ? [{ type: ChannelTypes.SELECT_CHANNEL, data: "" }] : []),
          { type: TeamTypes.RECEIVED_TEAM_DELETED, data: { id: teamId } },
        ],
      }),
    );
    // Whoever listens looks for another team at once and must no longer find this one.
    if (result.data && isCurrent()) {
      AppEventEmitter.emit(WebsocketEvents.LEAVE_TEAM);
    }
    return result;
  };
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

export const getTeamInviteInfo = bindClientFunc({
  clientFunc: Vadivi4.getTeamInviteInfo,
  family: "TEAM_INVITE_INFO",
});
export const addUserToTeamFromInvite = bindClientFunc({
  clientFunc: Vadivi4.addToTeamFromInvite,
  family: "ADD_TO_TEAM_FROM_INVITE",
});
export const sendEmailInvitesToTeam = bindClientFunc({ clientFunc: Vadivi4.sendEmailInvitesToTeam });
export const invalidateAllEmailInvites = bindClientFunc({ clientFunc: Vadivi4.invalidateAllEmailInvites });
